import { expect, type Page } from '@playwright/test'
import { watchErrors } from '../helpers/errors'
import { test as base } from '../helpers/harness'
import { followLink, waitForRender } from '../helpers/phone'

interface Fixtures {
  errors: string[]
  /** Opens the harness with this many pages on the stack. */
  open: (pages: number) => Promise<void>
}

const test = base.extend<Fixtures>({
  errors: [
    async ({ page, baseURL }, use) => {
      const errors = await watchErrors(page, new URL(`${baseURL}`).origin)
      await use(errors)
      expect(errors).toEqual([])
    },
    { auto: true },
  ],
  open: ({ page }, use) =>
    use(async (pages) => {
      await page.goto('')
      for (let n = 1; n < pages; n++) await page.getByRole('button', { name: 'list' }).tap()
      await expectTop(page, pages > 1 ? `list ${pages - 1}` : 'tab/a')
    }),
})

/** Returns the visible page, the browser's address and the page stack. */
const views = (page: Page) =>
  page.evaluate(() => {
    const name = (text: string) => text.trim().replace('/pages/', '').replace('?n=', ' ')
    const shown = [...document.querySelectorAll('.page')].filter(
      (page) => getComputedStyle(page).visibility === 'visible',
    )
    const stack = window.harness.pageStack().map(({ route, query: { n = '' } }) => name(`${route} ${n}`))
    return {
      shown: shown.map((page) => name(page.querySelector('h1')?.textContent ?? '')).join(),
      address: name(location.hash.slice(1)),
      top: stack.at(-1) ?? '',
      stack: stack.join(', '),
    }
  })

/** Checks that all three agree, also after the browser's late events. */
async function expectTop(page: Page, top: string, stack?: string) {
  const expected = { shown: top, address: top, top, ...(stack && { stack }) }
  await expect.poll(() => views(page)).toMatchObject(expected)
  await waitForRender(page)
  expect(await views(page)).toMatchObject(expected)
}

const back = (page: Page, steps = 1) => page.evaluate((steps) => history.go(-steps), steps)
const askCount = (page: Page) => page.locator('.page:not(.hidden) output')

test('the browser goes back one page or several at once, but never forward', async ({ page, open }) => {
  await open(5)
  await back(page)
  await expectTop(page, 'list 3')
  await back(page, 2)
  await expectTop(page, 'list 1', 'tab/a, list 1')
  await page.evaluate(() => history.go(3))
  await expectTop(page, 'list 1', 'tab/a, list 1')
  await back(page)
  await expectTop(page, 'tab/a', 'tab/a')
})

test('a page that asks before closing is asked once for each press of back, however far it goes', async ({
  page,
  open,
}) => {
  await open(5)
  await page.getByRole('checkbox').check()
  await back(page)
  await expect(askCount(page)).toHaveText('1')
  await back(page)
  await expect(askCount(page)).toHaveText('2')
  await back(page, 3)
  await expect(askCount(page)).toHaveText('3')
  await expectTop(page, 'list 4')
  await expect(askCount(page)).toHaveText('3')

  await page.getByRole('checkbox').uncheck()
  await page.getByRole('button', { name: 'popup' }).tap()
  await back(page, 3)
  await expect(page.locator('.sheet')).toBeHidden()
  await expectTop(page, 'list 4')
})

test('back on the last page closes a popup before it leaves the app', async ({ page, open }) => {
  await page.goto('about:blank')
  await open(1)
  await page.getByRole('button', { name: 'popup' }).tap()
  await expect(page.locator('.sheet')).toBeVisible()
  await page.goBack()
  await expect(page.locator('.sheet')).toBeHidden()
  await expectTop(page, 'tab/a')
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

test('a back step that the browser takes too late closes no second page', async ({ page, open }) => {
  await open(4)
  await page.evaluate(async () => {
    const go = history.go.bind(history)
    history.go = (steps) => void setTimeout(go, 1200, steps)
    window.harness.goBack()
    await new Promise((done) => window.addEventListener('popstate', done, { once: true }))
  })
  await expectTop(page, 'list 2', 'tab/a, list 1, list 2')
})

test('a reload keeps the pages, and renders lower ones when they are shown again', async ({ page, open }) => {
  await open(5)
  await back(page)
  await expectTop(page, 'list 3')
  await page.reload()
  await expectTop(page, 'list 3', 'list 3')
  await back(page)
  await expectTop(page, 'list 2', 'list 2')
  await page.getByRole('button', { name: 'form' }).tap()
  await expectTop(page, 'form 3', 'list 2, form 3')
  await page.reload()
  await expectTop(page, 'form 3', 'form 3')
  for (const below of ['list 2', 'list 1', 'tab/a']) {
    await back(page)
    await expectTop(page, below, below)
  }
  await back(page)
  await expect(page).toHaveURL('about:blank')
})

test('a link or a typed address opens on top of the page, and an unknown one is ignored', async ({ page, open }) => {
  await open(2)
  const follow = (hash: string) => followLink(page, hash)
  await follow('/pages/form?n=9')
  await expectTop(page, 'form 9', 'tab/a, list 1, form 9')
  await follow('/pages/nowhere')
  await expectTop(page, 'form 9')
  await follow('chapter')
  await expectTop(page, 'form 9')
  await back(page)
  await expectTop(page, 'list 1', 'tab/a, list 1')
  await follow('/pages/tab/b')
  await expectTop(page, 'tab/b', 'tab/b')
})

test("a page can navigate while it is being left, and its errors don't affect others", async ({
  page,
  open,
  errors,
}) => {
  await open(3)
  await page.evaluate(() => {
    const { topPage, pushPage } = window.harness
    const top = topPage()
    top?.onHide(() => void pushPage('/pages/form?n=8'))
    top?.onUnload(() => {
      throw new Error('broken page')
    })
    void pushPage('/pages/form?n=7')
  })
  await expectTop(page, 'form 8', 'tab/a, list 1, list 2, form 7, form 8')
  await page.evaluate(() => window.harness.goBack(3))
  await expectTop(page, 'list 1', 'tab/a, list 1')
  expect(errors.splice(0)).toEqual([expect.stringContaining('broken page')])
})

test('a long list loads as it is scrolled, recovers from a lost connection and keeps its position', async ({
  page,
  open,
}) => {
  const setBroken = (broken: boolean) =>
    page.evaluate((broken) => void (window.harness.listServer.broken = broken), broken)
  const rows = page.locator('.row')
  const scroll = (top: number) =>
    page.locator('.page:not(.hidden) .scroller').evaluate((box, top) => void (box.scrollTop = top), top)

  await open(1)
  await setBroken(true)
  await page.evaluate(() => window.harness.pushPage('/pages/rows'))
  await expect(page.getByText('网络不可用')).toBeVisible()
  await setBroken(false)
  await page.getByRole('button', { name: '重试' }).tap()
  await expect(rows.first()).toHaveText('1')

  await setBroken(true)
  const again = page.getByRole('button', { name: '网络不可用，点击重试' })
  // The height of the last rows is unknown until they are rendered.
  await expect(async () => {
    await scroll(100_000)
    await expect(again).toBeVisible({ timeout: 200 })
  }).toPass()
  await setBroken(false)
  // Scrolling back to the end retries without a tap.
  await scroll(0)
  for (let top = 0; top < 6000; top += 700) {
    await scroll(top)
    await waitForRender(page)
  }
  await expect(page.getByText('没有更多了')).toBeVisible()
  await expect(rows.last()).toHaveText('65')
  expect(await rows.count()).toBeLessThan(40)

  // A jump always ends on rows, and each row keeps its position.
  const rowInSight = () => page.evaluate(() => document.elementFromPoint(180, 400)?.textContent)
  await scroll(2400)
  await expect.poll(rowInSight).toMatch(/^\d+$/)
  const seen = await rowInSight()
  for (const top of [0, 4000, 900]) {
    await scroll(top)
    await expect.poll(rowInSight).toMatch(/^\d+$/)
  }
  await scroll(2400)
  await expect.poll(rowInSight).toBe(seen)
  await expect(page.getByRole('button', { name: '32', exact: true })).toBeInViewport()
  // A tap hits its row even before the list has settled.
  await scroll(2410)
  await page.evaluate(async () => {
    await new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))
    const row = [...document.querySelectorAll('.row')].find(({ textContent }) => textContent === '32')
    const { x = 0, y = 0 } = row?.getBoundingClientRect() ?? {}
    document.elementFromPoint(x + 40, y + 40)?.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  })
  await expectTop(page, 'form')
  await back(page)
  await expect(page.getByRole('button', { name: '32', exact: true })).toBeInViewport()
})

test('a popup covers the whole page, wherever it is in the template', async ({ page, open }) => {
  await open(2)
  await page.getByRole('button', { name: 'popup' }).tap()
  // The tap fails unless the sheet is visible and uncovered.
  await page.locator('.sheet').tap()
  await expect(page.getByRole('button', { name: 'foot' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'foot' }).tap({ timeout: 300 })).rejects.toThrow(/intercepts/)
  await back(page)
  await expect(page.locator('.sheet')).toBeHidden()
  await expectTop(page, 'list 1')
})

test('a page that fails to render shows an error, and can be closed or retried', async ({ page, open, errors }) => {
  await open(2)
  const breakIt = () => page.getByRole('button', { name: 'odd answer' }).tap()
  await breakIt()
  await expect(page.getByText('页面打开失败')).toBeVisible()
  await page.getByRole('button', { name: '重试' }).tap()
  await expectTop(page, 'list 1')
  await breakIt()
  await page.getByRole('button', { name: '返回' }).tap()
  await expectTop(page, 'tab/a')
  // The harness also reports that the page was created twice.
  expect(errors.splice(0).filter((error) => error.includes('trim'))).toHaveLength(2)
})

test('the focused field and the footer stay above the keyboard', async ({ page, open }) => {
  await open(2)
  const keyboard = (height: number) =>
    page.evaluate((height) => {
      Object.defineProperty(visualViewport, 'height', { value: innerHeight - height, configurable: true })
      visualViewport?.dispatchEvent(new Event('resize'))
    }, height)
  const edge = async (selector: string, side: 'top' | 'bottom') => {
    const box = await page.locator(`.page:not(.hidden) ${selector}`).boundingBox()
    return box ? box.y + (side === 'bottom' ? box.height : 0) : NaN
  }

  await page.locator('.page:not(.hidden) textarea').focus()
  await keyboard(340)
  await expect.poll(() => edge('.page-foot', 'bottom')).toBe(812 - 340)
  await expect.poll(async () => (await edge('textarea', 'bottom')) < (await edge('.page-foot', 'top'))).toBe(true)
  expect(await page.evaluate(() => window.harness.keyboardHeight.value)).toBe(340)
  await keyboard(0)
  await expect.poll(() => edge('.page-foot', 'bottom')).toBe(812)
})

test('a double tap opens one page', async ({ page, open }) => {
  await open(1)
  await page.evaluate(() => {
    for (const _tap of [1, 2]) document.querySelector<HTMLElement>('button.list')?.click()
  })
  await expectTop(page, 'list 1', 'tab/a, list 1')
})

test.describe('with animations', () => {
  test.use({ contextOptions: { reducedMotion: 'no-preference' } })

  test('a closed page slides away and is removed, but tabs change at once', async ({ page, open }) => {
    await open(1)
    await page.evaluate(async () => {
      for (const n of [1, 2]) await window.harness.pushPage(`/pages/list?n=${n}`)
    })
    await expectTop(page, 'list 2')
    const drawn = () =>
      page.locator('.page').evaluateAll((pages) => pages.map((page) => getComputedStyle(page).contentVisibility))
    await expect.poll(drawn).toEqual(['hidden', 'hidden', 'visible'])
    // Watched from inside the page, as it lasts only a quarter of a second.
    const slides = page.evaluate(
      () =>
        new Promise((done) => {
          const look = () => document.querySelector('.goes') && done(true)
          new MutationObserver(look).observe(document.body, { subtree: true, childList: true, attributes: true })
        }),
    )
    await back(page)
    expect(await slides).toBe(true)
    await expectTop(page, 'list 1')
    await expect(page.locator('.page')).toHaveCount(2)
    // After a swipe on an iPhone, the browser has already moved the page.
    const gone = page.evaluate(
      () =>
        new Promise((done) => {
          Object.defineProperty(PopStateEvent.prototype, 'hasUAVisualTransition', { value: true })
          addEventListener('popstate', () => requestAnimationFrame(() => done(document.querySelector('.goes, .rises'))))
        }),
    )
    await back(page)
    expect(await gone).toBeNull()
    await expectTop(page, 'tab/a')
    await page.getByRole('button', { name: 'b', exact: true }).tap()
    expect((await views(page)).shown).toBe('tab/b')
    await page.getByRole('button', { name: 'a', exact: true }).tap()
    expect((await views(page)).shown).toBe('tab/a')
  })
})

const moves: Record<string, () => unknown> = {
  list: () => window.harness.pushPage('/pages/list?n=1'),
  form: () => window.harness.pushPage('/pages/form?n=2'),
  'late page': () => window.harness.pushPage('/pages/slow?n=3'),
  replace: () => window.harness.replacePage('/pages/form?n=4'),
  relaunch: () => window.harness.relaunch('/pages/list?n=5'),
  'tab a': () => window.harness.switchTab('/pages/tab/a'),
  'tab b': () => window.harness.switchTab('/pages/tab/b'),
  arrow: () => window.harness.pressBack(),
  finished: () => window.harness.goBack(2),
  'double tap': () => {
    const button = document.querySelector<HTMLElement>('.page:not(.hidden) button.list')
    button?.click()
    button?.click()
  },
  popup: () => document.querySelector<HTMLElement>('.page:not(.hidden) button.popup')?.click(),
  'ask first': () => document.querySelector<HTMLElement>('.page:not(.hidden) input')?.click(),
  'browser back': () => history.back(),
  'browser back by three': () => history.go(-3),
  'browser forward': () => history.forward(),
}

/** Ignores the error of a closed page: back on the last page leaves the app. The walk then returns to it. */
const unlessLeft = (error: Error) => {
  if (!/navigation|ERR_ABORTED/.test(error.message)) throw error
}

for (const seed of [1, 2, 3]) {
  test(`random navigation never breaks the page stack (walk ${seed})`, async ({ page, open }) => {
    test.setTimeout(120_000)
    let last = seed * 7919
    const roll = (sides: number) => (last = (last * 48271) % 2147483647) % sides
    await open(4)
    const walk: string[] = []
    for (let step = 0; step < 40; step++) {
      if (roll(12) === 0) {
        walk.push('reload')
        await page.reload().catch(unlessLeft)
      }
      // Up to three moves at once, so that the browser is still busy with the first.
      const names = Array.from({ length: 1 + roll(3) }, () => Object.keys(moves)[roll(Object.keys(moves).length)] ?? '')
      walk.push(names.join(' + '))
      const all = names.map((name) => moves[name]).join()
      await page.evaluate(`for (const move of [${all}]) move()`).catch(unlessLeft)
      await expect(async () => {
        if (page.url() === 'about:blank') await page.goForward()
        const { shown, address, top } = await views(page)
        expect({ shown, address }, walk.join(', ')).toEqual({ shown: top, address: top })
      }).toPass({ intervals: [20, 50, 100], timeout: 10_000 })
    }
  })
}
