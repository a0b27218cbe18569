import { expect, test } from 'vitest'
import { back, emptyStack, lifeEvents, push, relaunch, replace, switchTab, topOf, type Stack } from './stack'

const isTab = (route: string) => route.startsWith('tab')
const page = (id: number, route: string) => ({ id, route, query: '' })
const alive = ({ kept, pages }: Stack) => [...kept, ...pages]

test('each kind of navigation closes, keeps and shows the right pages', () => {
  // Tabs kept in the background are in brackets, followed by the pages that the back key goes through.
  const story: [(stack: Stack) => Stack, pages: string, events: string][] = [
    [(stack) => relaunch(stack, page(1, 'tabA')), 'tabA', 'load tabA, show tabA'],
    [(stack) => push(stack, page(2, 'list')), 'tabA list', 'hide tabA, load list, show list'],
    [(stack) => push(stack, page(3, 'list')), 'tabA list list', 'hide list, load list, show list'],
    [(stack) => replace(stack, page(4, 'form')), 'tabA list form', 'unload list, load form, show form'],
    [(stack) => back(stack, 1), 'tabA list', 'unload form, show list'],
    [(stack) => push(stack, page(5, 'form')), 'tabA list form', 'hide list, load form, show form'],
    [
      (stack) => switchTab(stack, page(6, 'tabB'), isTab),
      '[tabA] tabB',
      'unload form, unload list, load tabB, show tabB',
    ],
    [(stack) => push(stack, page(7, 'list')), '[tabA] tabB list', 'hide tabB, load list, show list'],
    [(stack) => switchTab(stack, page(8, 'tabA'), isTab), '[tabB] tabA', 'unload list, show tabA'],
    [(stack) => switchTab(stack, page(9, 'tabA'), isTab), '[tabB] tabA', ''],
    [(stack) => push(stack, page(10, 'list')), '[tabB] tabA list', 'hide tabA, load list, show list'],
    [(stack) => push(stack, page(11, 'form')), '[tabB] tabA list form', 'hide list, load form, show form'],
    [(stack) => back(stack, 99), '[tabB] tabA', 'unload form, unload list, show tabA'],
    [(stack) => relaunch(stack, page(12, 'login')), 'login', 'unload tabA, unload tabB, load login, show login'],
    [(stack) => back(stack, 1), 'login', ''],
  ]
  let stack = emptyStack
  for (const [move, pages, events] of story) {
    const next = move(stack)
    const routes = new Map([...alive(stack), ...alive(next)].map(({ id, route }) => [id, route]))
    expect([...next.kept.map(({ route }) => `[${route}]`), ...next.pages.map(({ route }) => route)].join(' ')).toBe(
      pages,
    )
    expect(
      lifeEvents(stack, next)
        .map(({ type, id }) => `${type} ${routes.get(id)}`)
        .join(', '),
    ).toBe(events)
    stack = next
  }
})

test('pages get their events in the right order, whatever the user does', () => {
  // A fixed seed, so that errors can be reproduced.
  let seed = 2026
  const roll = (sides: number) => (seed = (seed * 48271) % 2147483647) % sides

  const lives = new Map<number, string>()
  const follows: Record<string, string[]> = {
    load: ['unborn'],
    show: ['load', 'hide'],
    hide: ['show'],
    unload: ['show', 'hide'],
  }
  let stack = relaunch(emptyStack, page(0, 'tabA'))
  lives.set(0, 'show')

  for (let id = 1; id <= 3000; id++) {
    const tab = page(id, ['tabA', 'tabB', 'tabC'][roll(3)] ?? '')
    const plain = page(id, ['list', 'form'][roll(2)] ?? '')
    const moves = [
      () => push(stack, plain),
      () => push(stack, plain),
      () => replace(stack, plain),
      () => back(stack, roll(4)),
      () => switchTab(stack, tab, isTab),
      () => relaunch(stack, roll(2) ? tab : plain),
    ]
    const next = moves[roll(moves.length)]?.() ?? stack
    for (const { type, id } of lifeEvents(stack, next)) {
      expect(follows[type], `${type} of page ${id}`).toContain(lives.get(id) ?? 'unborn')
      lives.set(id, type)
    }
    stack = next

    const living = alive(stack).map(({ id }) => id)
    const tabs = alive(stack).flatMap(({ route }) => (isTab(route) ? [route] : []))
    expect(stack.pages).not.toHaveLength(0)
    expect(new Set(tabs).size, 'a tab page is open once').toBe(tabs.length)
    expect(living.filter((id) => lives.get(id) === 'show')).toEqual([topOf(stack)?.id])
    expect([...lives.values()].filter((life) => life !== 'unload')).toHaveLength(living.length)
  }
})
