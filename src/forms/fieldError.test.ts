import { expect, test } from 'vitest'
import { showFieldError } from './fieldError'

const row = (name: string) => `<div class="van-cell"><div class="van-cell__title">${name}</div><input></div>`

test('marks the field that a message names until it changes', async () => {
  document.body.replaceChildren()
  document.body.insertAdjacentHTML(
    'beforeend',
    `
    <div class="page hidden">${row('手机验证')}</div>
    <div class="page">${row('手 机(必填)')}${row('手机验证')}${row('姓名')}
    ${row('<span>请选择车型</span><p>指导价：0万</p>')}
    <label for="note">跟进内容</label><div class="van-cell"><textarea id="note"></textarea></div></div>`,
  )
  const marked = () => [...document.querySelectorAll('[data-fault]')].map((field) => field.textContent)

  showFieldError('请输入手机验证码')
  expect(marked()).toEqual(['手机验证'])
  showFieldError('请输入手机号')
  expect(marked()).toEqual(['手 机(必填)', '手机验证'])
  expect(document.activeElement?.parentElement?.textContent).toBe('手 机(必填)')
  expect(document.querySelectorAll('[aria-invalid=true]').length).toBe(2)
  document.querySelector('.page:not(.hidden) input')?.dispatchEvent(new Event('input', { bubbles: true }))
  expect(marked()).toEqual(['手机验证'])
  showFieldError('网络异常')
  expect(marked()).toEqual(['手机验证'])
  showFieldError('请选择车型')
  expect(marked()).toEqual(['手机验证', '请选择车型指导价：0万'])
  showFieldError('请输入跟进内容')
  expect(document.activeElement?.id).toBe('note')
})

test('prefers the empty one of two rows with the same name, and matches longer names by their ending', () => {
  const choice = (name: string, value: string) => row(name).replace('<input>', `<button>${value}</button>`)
  const rows = [
    choice('外观', '岩石灰'),
    choice('外观', '<span class="hint">请选择</span>'),
    row('车辆报价'),
    row('客户手机'),
  ]
  document.body.replaceChildren()
  document.body.insertAdjacentHTML('beforeend', `<div class="page">${rows.join('')}</div>`)
  showFieldError('请选择新车外观')
  expect(document.activeElement?.textContent).toBe('请选择')
  showFieldError('请输入报价')
  expect(document.activeElement?.parentElement?.textContent).toBe('车辆报价')
  showFieldError('请输入正确的手机号码')
  expect(document.activeElement?.parentElement?.textContent).toBe('客户手机')
})
