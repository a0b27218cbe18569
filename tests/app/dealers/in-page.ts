/** What a user can see and reach. Each function runs in the page, so it can't call the others. */

/** Returns the position of an element with this name that can be tapped. */
export function positionOf({ name, isPattern }: { name: string; isPattern: boolean }) {
  const pattern = isPattern && new RegExp(name)
  const fits = (text: string | null | undefined) =>
    text != null && (pattern ? pattern.test(text.trim()) : text.trim().replace(/\s+/g, ' ') === name)
  const CONTROLS = 'button, a, [role], textarea, input, label'
  const things = [
    ...document.querySelectorAll<HTMLElement>(
      `${CONTROLS}, .van-cell, li, div, :not(:has(*)):not(option, style, script)`,
    ),
  ].filter((thing) => {
    const texts = [thing.ariaLabel, thing.innerText, thing.getAttribute('placeholder')]
    return texts.some(fits) && thing.checkVisibility({ visibilityProperty: true }) && !thing.closest('.page.hidden')
  })
  const rank = (thing: HTMLElement) => (thing.matches(CONTROLS) ? 0 : 1)
  for (const thing of things.sort((one, other) => rank(one) - rank(other))) {
    let box = thing.getBoundingClientRect()
    if (box.top < 60 || box.bottom > innerHeight - 60) {
      thing.scrollIntoView({ block: 'center' })
      box = thing.getBoundingClientRect()
    }
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
    const hit = document.elementFromPoint(x, y)
    const isReached = hit && (thing.contains(hit) || hit.contains(thing))
    if (isReached && !thing.matches(':disabled')) return { x, y }
  }
  return null
}

/** Types into the field with this placeholder or label. */
export function typeInto({ field, text }: { field: string; text: string }): boolean {
  const inputs = document.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>(
    ':is(.page:not(.hidden), [role=dialog], .van-popup, .van-dialog) :is(input, textarea)',
  )
  const names = (input: HTMLInputElement | HTMLTextAreaElement) =>
    [...(input.labels ?? [])].map((label) => label.innerText.trim())
  const input = [...inputs].find(
    (input) =>
      input.checkVisibility() &&
      (input.placeholder.includes(field) ||
        input.ariaLabel === field ||
        names(input).some((name) => name.startsWith(field))),
  )
  if (!input) return false
  const kind = input instanceof HTMLTextAreaElement ? HTMLTextAreaElement : HTMLInputElement
  Object.getOwnPropertyDescriptor(kind.prototype, 'value')?.set?.call(input, text)
  for (const event of ['input', 'change']) input.dispatchEvent(new Event(event, { bubbles: true }))
  return true
}

/** Logs each message and question of the app. Questions begin with a question mark. */
export function logMessages() {
  let last = ''
  const seen = (selector: string) =>
    [...document.querySelectorAll<HTMLElement>(selector)]
      .filter((box) => box.checkVisibility())
      .map((box) => box.innerText)
      .filter((text) => text && text !== '正在加载')
  const read = () => {
    const texts = [...seen('.notice .words > span'), ...seen('.van-dialog__message').map((text) => `?${text}`)]
    const text = texts.join(' | ')
    if (text && text !== last) console.info(`said: ${text}`)
    last = text
  }
  new MutationObserver(read).observe(document, { childList: true, subtree: true, characterData: true })
}

/** Returns everything that blocks the user, such as spinners. */
export function blockers(): string[] {
  const here = (selector: string) =>
    [...document.querySelectorAll<HTMLElement>(selector)].filter(
      (box) => !box.closest('.page.hidden') && box.checkVisibility({ visibilityProperty: true, opacityProperty: true }),
    )
  const page = document.querySelector<HTMLElement>('.page:not(.hidden)')
  return [
    ...here('.notice.mask').map((box) => `cover ${box.innerText}`),
    ...here('.van-button--loading').map((box) => `busy button ${box.innerText}`),
    ...here('.page:not(.hidden) .van-loading').map(() => 'spinner'),
    ...(page?.closest('[inert]') ? ['inert page'] : []),
    ...(page ? [] : ['no page']),
  ]
}

export const isCovered = () =>
  [...document.querySelectorAll<HTMLElement>('[role=dialog], .van-popup, .van-overlay, [aria-expanded=true]')].some(
    (box) => !box.closest('.page.hidden') && box.checkVisibility({ visibilityProperty: true }),
  )

/** Returns the position of one of the tappable elements, chosen by a `share` from 0 to 1. */
export function randomPosition(share: number) {
  const all = document.querySelectorAll<HTMLElement>(
    'button, [role=button], [role=tab], [role=link], [role=radio], .van-cell--clickable, article',
  )
  const places = [...all].flatMap((thing) => {
    const name = thing.ariaLabel || thing.innerText.slice(0, 20).replace(/\s+/g, ' ')
    // These would end the walk, or delete what is checked at its end.
    if (/删除|退出|注销|拨打|电话|离职|切换|关闭店铺/.test(thing.innerText)) return []
    const box = thing.getBoundingClientRect()
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
    return thing.checkVisibility({ visibilityProperty: true }) && thing.contains(document.elementFromPoint(x, y))
      ? [{ x, y, name }]
      : []
  })
  return places[Math.floor(share * places.length)]
}
