import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { defineComponent, nextTick, ref } from 'vue'
import Jmodal from './Jmodal.vue'

test('the dialog closes before it emits the answer', async () => {
  const heard: string[] = []
  const host = defineComponent({
    components: { Jmodal },
    setup() {
      const shown = ref(true)
      const hear = (answer: string) => heard.push(`${answer} ${shown.value}`)
      return { shown, hear }
    },
    template: `<Jmodal v-model:value="shown" content="是否保存后退出？" show-cancel-button
      @confirm="hear('confirm')" @cancel="hear('cancel')" />`,
  })
  const page = mount(host)
  const [cancel, confirm] = page.findAll('footer button')
  await confirm?.trigger('click')
  page.vm.shown = true
  await nextTick()
  await cancel?.trigger('click')
  expect(heard).toEqual(['confirm false', 'cancel false'])
})

test.each([
  ['only the confirm button', { showCancelButton: false }, '确定'],
  ['no buttons', { showCancelButton: false, showConfirmButton: false }, undefined],
])('the dialog shows %s', (_what, props, text) => {
  const slots = { 'confirm-button': text ?? '去预览' }
  const dialog = mount(Jmodal, { props: { value: true, ...props }, slots })
  expect(dialog.findAll('footer button').map((button) => button.text())).toEqual(text ? [text] : [])
})
