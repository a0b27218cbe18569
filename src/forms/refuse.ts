import { showTips } from '@/utils'

const FIELD = 'input:not([readonly]), textarea:not([readonly]), button'
/** A toast says 手机号 where the row says 手机号码. */
const plain = (text?: string | null) => (text ?? '').replace(/\s|[（(].*/g, '').replace('号码', '号')
const textsIn = (node: Node): Node[] => (node.hasChildNodes() ? [...node.childNodes].flatMap(textsIn) : [node])

/**
 * How closely words name a row: by its title, by a part of it where a price or a button stands there too, by a label
 * elsewhere, or as its empty field does. Least, where all that they ask for is its last word: 报价 of 车辆报价, 手机号 of
 * 客户手机.
 */
function closeness(row: Element, words: string) {
  if (plain(row.querySelector('[placeholder]')?.getAttribute('placeholder')) === words) return Infinity
  const title = row.querySelector('.van-cell__title')
  const labels = row.querySelector<HTMLInputElement | HTMLTextAreaElement>('input, textarea')?.labels ?? []
  const names = [...labels, ...(title ? [title, ...textsIn(title)] : [])].map((part) => plain(part.textContent))
  const asked = words.replace(/^请(输入|选择|填写|上传)(正确的)?|号$|(不能为空|必须).*$/g, '') || words
  return Math.max(0, ...names.map((name) => (words.includes(name) ? name.length : Number(name.endsWith(asked)))))
}

const isEmpty = (row: Element) => row.querySelector('.hint, :placeholder-shown') !== null

/**
 * Says what a form lacks, and leads to the field that these words name: it can be typed in at once, and its name is red
 * until it changes.
 */
export function refuse(fault: string) {
  showTips(fault)
  const rows = [...document.querySelectorAll<HTMLElement>('.page:not(.hidden) .van-cell')]
  // "手机验证" is meant by its own words, and not by those of "手机".
  const named = rows
    .map((row) => ({ row, by: closeness(row, plain(fault)) }))
    // Both cars of a trade-in have a colour: the one is meant that is still missing.
    .sort((one, other) => other.by - one.by || Number(isEmpty(other.row)) - Number(isEmpty(one.row)))[0]
  if (!named?.by) return
  const { row } = named
  row.scrollIntoView({ block: 'center', behavior: 'smooth' })
  const field = row.querySelector<HTMLElement>(FIELD) ?? row
  field.focus({ preventScroll: true })
  if (row.dataset.fault !== undefined) return

  row.dataset.fault = ''
  field.setAttribute('aria-invalid', 'true')
  const changes = new MutationObserver(forgive)
  function forgive() {
    delete row.dataset.fault
    field.removeAttribute('aria-invalid')
    changes.disconnect()
  }
  changes.observe(row, { subtree: true, childList: true, characterData: true })
  row.addEventListener('input', forgive, { once: true })
}
