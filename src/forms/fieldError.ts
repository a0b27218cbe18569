import { showTips } from '@/utils'

const FIELD = 'input:not([readonly]), textarea:not([readonly]), button'
/** Normalizes names: messages say 手机号 where a row says 手机号码. */
const plain = (text?: string | null) => (text ?? '').replace(/\s|[（(].*/g, '').replace('号码', '号')
const textsIn = (node: Node): Node[] => (node.hasChildNodes() ? [...node.childNodes].flatMap(textsIn) : [node])

/**
 * Scores how well a message names a row. An exact placeholder wins, then the longest name (title, part of a title,
 * label) that the message contains. A name that only ends with the requested word scores 1: 报价 for 车辆报价.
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

/** Shows a validation message, focuses the field that it names, and marks it until it changes. */
export function showFieldError(fault: string) {
  showTips(fault)
  const rows = [...document.querySelectorAll<HTMLElement>('.page:not(.hidden) .van-cell')]
  // The longest match wins: "手机验证" also contains "手机".
  const named = rows
    .map((row) => ({ row, by: closeness(row, plain(fault)) }))
    // A trade-in form has two colour fields: prefer the empty one.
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
