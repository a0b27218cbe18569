import {
  expect,
  expectRoute,
  expectText,
  followLink,
  holdFiles,
  openPage,
  pauseBetweenTaps,
  shownPage,
  tap,
  test,
} from '../helpers/phone'

const SETTINGS = '/pages/mine/setting/setting'

test('a page whose code was removed by an update opens after a retry', async ({ page, open, errors }) => {
  let isNewStart = false
  await open()
  page.on('request', (request) => (isNewStart ||= request.isNavigationRequest()))
  await page.route('**/assets/mine-*.js', (route) => (isNewStart ? route.continue() : route.fulfill({ status: 404 })))
  // Safari only retries a lost module if something else requests its file.
  const retried = page.waitForRequest(
    (request) => /mine-.*js/.test(request.url()) && request.resourceType() === 'fetch',
  )
  await followLink(page, SETTINGS)
  await retried
  await tap(page, '重试')
  await expect(shownPage(page).getByText('退出登录')).toBeVisible()
  await expectRoute(page, SETTINGS)
  expect(errors.splice(0)).toContainEqual(expect.stringContaining('404'))
})

test('code and data that failed to load without a network are loaded once it is back', async ({
  page,
  open,
  context,
}) => {
  await open()
  const pages = { [SETTINGS]: '退出登录', '/pages/mine/editBankAccount/editBankAccount': '账户名' }
  for (const [route, text] of Object.entries(pages)) {
    // Pictures that are still loading would stay missing.
    await page.waitForFunction(() => [...document.images].every(({ complete }) => complete))
    await context.setOffline(true)
    await followLink(page, route)
    await expect(shownPage(page).getByRole('button', { name: '重试' })).toBeVisible()
    await context.setOffline(false)
    await expect(shownPage(page)).toContainText(text)
  }
})

test('a popup whose code failed to load opens at the next tap and never blocks the page', async ({ page, open }) => {
  await page.route('**/assets/windows-*', (route) => route.abort())
  await open()
  await tap(page, '发布')
  await expectText(page, /^加载失败/)
  await pauseBetweenTaps(page)
  const release = await holdFiles(page, '**/assets/windows-*')
  await tap(page, '发布')
  await tap(page, '我的')
  release()
  await expectText(page, '我要寻车')
})

test('signing out in one browser tab signs out the others', async ({ page, open, context }) => {
  await open()
  const other = await context.newPage()
  await openPage(other, `/#${SETTINGS}`)
  await shownPage(other).getByText('退出登录').click()
  await other.getByRole('button', { name: '确 定' }).click()
  await expectRoute(page, '/pages/main/JLogin/JLogin')
})
