import { showTips } from '@/utils'

const FIELD = 'input:not([readonly]), textarea:not([readonly]), button'
const nameOf = (row: Element) => row.querySelector('.van-cell__title')?.textContent?.replace(/\s|[（(].*/g, '') ?? ''

/**
 * Says what a form lacks, and leads to the field that these words name: it can be typed in at once, and its name is red
 * until it changes.
 */
export function refuse(fault: string) {
  showTips(fault)
  const rows = [...document.querySelectorAll<HTMLElement>('.page:not(.hidden) .van-cell')]
  const named = rows.filter((row) => nameOf(row) && fault.includes(nameOf(row)))
  // "手机验证" is meant by its own words, and not by those of "手机".
  const row = named.sort((one, other) => nameOf(other).length - nameOf(one).length)[0]
  if (!row) return
  row.scrollIntoView({ block: 'center', behavior: 'smooth' })
  const field = row.querySelector<HTMLElement>(FIELD) ?? row
  field.focus({ preventScroll: true })
  if (row.dataset.fault !== undefined) return

  row.dataset.fault = ''
  field.setAttribute('aria-invalid', 'true')
  const changes = new MutationObserver(forgive)
  function forgive() {
    delete row?.dataset.fault
    field.removeAttribute('aria-invalid')
    changes.disconnect()
  }
  changes.observe(row, { subtree: true, childList: true, characterData: true })
  row.addEventListener('input', forgive, { once: true })
}
