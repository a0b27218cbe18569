import { expect, test } from 'vitest'
import { showFieldError } from './fieldError'

test('leads to the field of an error and marks it until its value changes', async () => {
  document.body.replaceChildren()
  document.body.insertAdjacentHTML(
    'beforeend',
    `<div class="page hidden"><input name="phone"></div>
    <div class="page">
      <div class="van-cell">手机<input name="phone"></div>
      <div class="van-cell" name="colour" tabindex="0">请选择</div>
      <div class="van-cell">车源状态<div name="state"><div role="radio" tabindex="0">现货</div></div></div>
    </div>`,
  )
  const marked = () => [...document.querySelectorAll('[data-error]')].map((row) => row.textContent)
  const focused = () => document.activeElement

  showFieldError({ name: 'phone', message: '请输入手机号' })
  expect(marked()).toEqual(['手机'])
  expect(focused()?.matches('.page:not(.hidden) [name=phone][aria-invalid=true]')).toBe(true)
  focused()?.dispatchEvent(new Event('input', { bubbles: true }))
  expect(marked()).toEqual([])

  showFieldError({ name: 'phone', message: '请输入手机号' })
  const phone = focused() as HTMLInputElement
  phone.value = '13800000026'
  expect([marked(), phone.value]).toEqual([[], '13800000026'])

  showFieldError({ name: 'colour', message: '请选择外观' })
  expect(marked()).toEqual(['请选择'])
  focused()?.replaceChildren('白色')
  await expect.poll(marked).toEqual([])
  expect(focused()?.matches('[name=colour]:not([aria-invalid])')).toBe(true)

  showFieldError({ name: 'state', message: '请选择车源状态' })
  expect(focused()?.textContent).toBe('现货')
  focused()?.setAttribute('aria-checked', 'true')
  await expect.poll(marked).toEqual([])
})
