import { showTips } from '@/utils'

const nameOf = (row: Element) => row.querySelector('.van-cell__title')?.textContent?.replace(/\s|[（(].*/g, '') ?? ''

/** Says what a form lacks, and brings the field that these words name into sight; its name is red until it changes. */
export function refuse(fault: string) {
  showTips(fault)
  const rows = [...document.querySelectorAll<HTMLElement>('.page:not(.hidden) .van-cell')]
  const named = rows.filter((row) => nameOf(row) && fault.includes(nameOf(row)))
  // "手机验证" is meant by its own words, and not by those of "手机".
  const row = named.sort((one, other) => nameOf(other).length - nameOf(one).length)[0]
  if (!row) return
  row.scrollIntoView({ block: 'center', behavior: 'smooth' })
  if (row.dataset.fault !== undefined) return

  row.dataset.fault = ''
  const changes = new MutationObserver(forgive)
  function forgive() {
    delete row?.dataset.fault
    changes.disconnect()
  }
  changes.observe(row, { subtree: true, childList: true, characterData: true })
  row.addEventListener('input', forgive, { once: true })
}
