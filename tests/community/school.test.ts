import {
  expect,
  expectRoute,
  expectText,
  pauseBetweenTaps,
  sent,
  shownPage,
  tap,
  tapTwice,
  test,
} from '../helpers/phone'

const sentQueries = (world: import('../../server/world').World) =>
  world.requests
    .filter(({ path }) => path === '/apishop/carSchool')
    .map(({ query: { categoryID, keyword, page } }) => [categoryID, keyword, page].join('|'))

test('the school opens at the given category, and a search applies to all categories', async ({
  page,
  world,
  open,
}) => {
  await open('/pages/client/school/school?categoryID=14')
  const tab = (name: string) => page.getByRole('tab', { name })
  await expect(tab('获客技巧')).toHaveAttribute('aria-selected', 'true')
  await expectText(page, '五张照片把车卖出去')
  expect(sentQueries(world)).toEqual(['14||1'])

  await page.getByPlaceholder('请输入搜索内容').fill('报价')
  await page.getByText('搜索', { exact: true }).click()
  await expectText(page, '暂无文章')
  await tab('成交话术').click()
  await expectText(page, '报价不是报数字')
  expect(sentQueries(world)).toEqual(['14||1', '14|报价|1', '12|报价|1'])

  // An error must not be shown as the empty result of an earlier search.
  await page.getByPlaceholder('请输入搜索内容').fill('')
  await expectText(page, '电话邀约的三句话')
  world.answerNext('/apishop/carSchool', { message: '学院维护中' })
  await tab('获客技巧').click()
  await expectText(page, '学院维护中')
  await expect(page.getByText('暂无文章')).toBeHidden()
})

test('an article can be liked, commented and shared, and opens the next one in its place', async ({
  page,
  world,
  open,
}) => {
  await open('/pages/client/schoolDetail/schoolDetail?id=10')
  await expectText(page, '电话邀约的三句话')
  const likes = page.getByRole('button', { name: /^赞 \d/ })
  const before = Number(await likes.textContent())
  await tapTwice(likes)
  await expect(likes).toHaveText(`${before + 1}`)
  expect(sent(world, '/apishop/carSchool/likes')).toEqual(['{"articleID":10}'])
  await pauseBetweenTaps(page)
  await likes.click()
  await expect(likes).toHaveText(`${before}`)

  await tap(page, '写评论...')
  const field = page.getByPlaceholder('写评论...')
  await expect(field).toBeFocused()
  await tap(page, '发布')
  await expectText(page, '请输入内容')
  await field.fill('A&B都适用 👍')
  world.answerNext('/apishop/carSchool/comment', { message: '评论太快了' })
  await tap(page, '发布')
  await expectText(page, '评论太快了')
  await tap(page, '写评论...')
  await expect(field).toHaveValue('A&B都适用 👍')
  await tap(page, '发布')
  await expectText(page, 'A&B都适用 👍')
  expect(sent(world, '/apishop/carSchool/comment').at(-1)).toBe('{"articleID":10,"content":"A&B都适用 &#128077;"}')

  await page.getByRole('button', { name: '分享' }).click()
  await expectText(page, /type=shopCourse&id=10$/)
  await page.getByRole('button', { name: '取消' }).click()

  await tap(page, '写评论...')
  await field.fill('电话里先')
  await page.getByRole('button', { name: '取消' }).click()
  await shownPage(page).getByRole('button', { name: '报价不是报数字' }).click()
  await expectText(page, '客户只听到一个数字')
  await tap(page, '写评论...')
  await expect(field).toHaveValue('')
  await page.getByRole('button', { name: '取消' }).click()
  await page.goBack()
  await expectRoute(page, '/pages/main/message/message')
})

test("an app that isn't installed can be downloaded from an article", async ({ page, open }) => {
  await open('/pages/client/schoolDetail/schoolDetail?id=9')
  await page.context().route('https://example.com/**', (route) => route.fulfill({ body: '下载' }))
  await tap(page, '立即开始获客引流')
  await expectText(page, 'com.example.course')
  const [shop] = await Promise.all([page.waitForEvent('popup'), page.getByRole('button', { name: '未安装' }).click()])
  expect(shop.url()).toBe('https://example.com/course/android')
})
