import { circlesOf, commentsOf } from '../../server/areas/workCircle/sample'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

const OWN = '/pages/marketing/mineCustomerCircle/mineCustomerCircle'
const PUBLISH = '/pages/marketing/publishMoment/publishMoment'
const DETAIL = '/pages/marketing/momentDetail/momentDetail'
const LIST = '/apishop/workCircle/getList'
const picture = 'public/static/common/failed.png'

test("today's posts are yesterday's after midnight", async ({ page, open, world }) => {
  const [post] = circlesOf(world)
  if (!post) throw new Error('No post')
  post.createtime = Date.parse('2027-01-10T12:00+08:00') / 1000
  await page.clock.install({ time: '2027-01-10T23:50+08:00' })
  await open(OWN)
  const day = shownPage(page).getByRole('heading', { level: 2 }).first()
  await expect(day).toHaveText('今天')
  await page.clock.setSystemTime('2027-01-11T00:10+08:00')
  await expect(day).toHaveText('昨天')
})

test('a post waits for its pictures, is restored from a draft and appears on top of the list', async ({
  page,
  open,
  world,
}) => {
  await open(OWN)
  await tap(page, '发布')
  await expectRoute(page, PUBLISH)
  const form = shownPage(page)
  const release = world.holdNext('/apishop/home/upload_image')
  const chooser = page.waitForEvent('filechooser')
  await form.getByText('添加照片').click()
  await (await chooser).setFiles([picture, 'public/static/uploadClose.png'])
  await expect(form).toContainText('2/9')
  await form.getByPlaceholder('请输入内容…').fill('周末试驾👍 A&B')
  await tap(page, '提交')
  await expectText(page, '请等待图片上传完成后操作')
  release()
  await expect(form.getByText(/上传中|%/)).toHaveCount(0)

  await tap(page, '返回')
  await expectText(page, '是否保存后退出？')
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expectRoute(page, OWN)
  await tap(page, '发布')
  await expect(shownPage(page)).toContainText('2/9')
  await shownPage(page).getByRole('button', { name: '提交' }).dblclick()
  await expectText(page, '发布成功')
  await expectRoute(page, OWN)

  const [first] = circlesOf(world)
  const urls = first?.gallery.map(({ img_path }) => expect.stringContaining(img_path))
  expect(sent(world, '/apishop/workCircle/release').map((body) => JSON.parse(body))).toEqual([
    { attachment_type: 'image', content: '周末试驾&#128077; A&B', images: urls },
  ])
  const row = shownPage(page).locator('.moment-row').first()
  await expect(row).toContainText('周末试驾👍 A&B')
  await expect(row).toContainText('今天')
  await tap(page, '发布')
  await expect(shownPage(page).getByPlaceholder('请输入内容…')).toHaveValue('')
})

test('a video replaces the pictures of a post, and must be uploaded before publishing', async ({
  page,
  open,
  world,
}) => {
  await page.clock.install()
  await open(PUBLISH)
  const form = shownPage(page)
  const choose = async () => {
    const chooser = page.waitForEvent('filechooser')
    await form.getByText('添加视频').click()
    await (await chooser).setFiles('public/static/sample/films/1.mp4')
  }
  world.answerNext('/apishop/home/uploadFiles', { body: '<html>Bad Gateway</html>' })
  await choose()
  await expect(form).toContainText('上传失败')
  await form.getByPlaceholder('请输入内容…').fill('新车到店')
  await tap(page, '提交')
  await expectText(page, '请等待视频上传完成后操作')
  await tap(page, '重置')
  await expect(form.getByText('添加照片')).toBeVisible()
  await choose()
  await expectText(page, '视频上传成功')
  await page.clock.fastForward(3000)
  await tap(page, '提交')
  await expectText(page, '请输入内容')
  await form.getByPlaceholder('请输入内容…').fill('新车到店')
  await page.clock.fastForward(3000)
  await tap(page, '提交')
  await expectText(page, '发布成功')
  expect(circlesOf(world)[0]).toMatchObject({ context: '新车到店', gallery: [{ attachment_type: 'video' }] })
})

test('a notice about a comment leads to the reply, which appears below the post', async ({ page, open, server }) => {
  const data = { account: phoneOf.boss, customer: '何文舟', text: '还有现车吗👀' }
  await page.request.post(`${server.url}/world/commentCircle`, { data })
  await open()
  await shownPage(page).getByText('系统通知', { exact: true }).click()
  await shownPage(page).getByRole('button', { name: '何文舟评论了您的客户圈' }).click()
  await expectText(page, '还有现车吗👀')
  await tap(page, '去回复')
  await page.getByPlaceholder('输入评论内容').fill('有的，周六给您留一台')
  await page.getByPlaceholder('输入评论内容').press('Enter')
  await expectText(page, '回复成功')
  await expectRoute(page, '/pages/marketing/systemMessage/systemMessage')
  await shownPage(page).getByRole('button', { name: '何文舟评论了您的客户圈' }).click()
  await expect(shownPage(page).getByRole('button', { name: '已回复' })).toBeDisabled()

  await open(OWN)
  await shownPage(page).locator('.moment-row').first().click()
  await expectRoute(page, DETAIL)
  const first = shownPage(page).locator('.comment-row').first()
  await expect(first).toContainText('商家回复')
  await expect(first).toContainText('有的，周六给您留一台')
})

test('comments can be written, answered and deleted, and a deleted post disappears without a reload', async ({
  page,
  open,
  world,
}) => {
  const { id } = world.requireAccount(phoneOf.boss)
  const own = circlesOf(world).filter(({ sub_account_id }) => sub_account_id === id)
  for (const circle of own.slice(1)) circlesOf(world).splice(circlesOf(world).indexOf(circle), 1)
  await open(OWN)
  const rows = shownPage(page).locator('.moment-row')
  await rows.click()
  await expectRoute(page, DETAIL)
  const comments = shownPage(page).locator('.comment-row')
  await expect(comments).toHaveCount(3)

  await tap(page, '评论自己的动态~')
  const publish = page.getByRole('button', { name: '发布', exact: true }).filter({ visible: true })
  await publish.click()
  await expectText(page, '请输入评论')
  world.answerNext('/apishop/workCircle/comment', { message: '评论太频繁，请稍后再试' })
  await page.getByPlaceholder('输入评论内容').fill('周六见😀')
  await publish.click()
  await expectText(page, '评论太频繁，请稍后再试')
  await tap(page, '评论自己的动态~')
  await expect(page.getByPlaceholder('输入评论内容')).toHaveValue('周六见😀')
  await publish.dblclick()
  await expectText(page, '评论成功')
  await expect(comments).toHaveCount(4)
  await expect(comments.first()).toContainText('（自己）')
  await expect(comments.first()).toContainText('周六见😀')

  // A reply to one person must not appear in another comment.
  await comments.last().getByRole('button', { name: '回复' }).click()
  await page.getByPlaceholder('回复 ').fill('可以试驾')
  await page
    .locator('.van-overlay')
    .filter({ visible: true })
    .click({ position: { x: 20, y: 80 } })
  await tap(page, '评论自己的动态~')
  await expect(page.getByPlaceholder('输入评论内容')).toHaveValue('')
  await page
    .locator('.van-overlay')
    .filter({ visible: true })
    .click({ position: { x: 20, y: 80 } })
  await comments.last().getByRole('button', { name: '回复' }).click()
  await publish.click()
  await expectText(page, '回复成功')
  await expect(comments.last()).toContainText('可以试驾')
  const comment = commentsOf(world).find(({ reply_list }) => reply_list.some(({ content }) => content === '可以试驾'))
  expect(sent(world, '/apishop/workCircle/replyComment')).toEqual([
    JSON.stringify({ commentID: comment?.id, content: '可以试驾', replyID: comment?.reply_id }),
  ])

  await comments.first().click({ delay: 700 })
  await page.getByRole('button', { name: '删除', exact: true }).filter({ visible: true }).click()
  await expectText(page, '删除成功')
  await expect(comments).toHaveCount(3)

  await tap(page, '删除动态')
  await expectText(page, '是否确定删除？')
  const questions = world.requests.filter(({ path }) => path === LIST).length
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expectRoute(page, OWN)
  await expectText(page, '去发布客户圈')
  expect(world.requests.filter(({ path }) => path === LIST)).toHaveLength(questions)
})

test('posters from the library add picture and text, and pictures and a video replace each other', async ({
  page,
  open,
}) => {
  await open(PUBLISH)
  const form = shownPage(page)
  const field = form.getByPlaceholder('请输入内容…')
  const choose = async (kind: string) => {
    await tap(page, '素材库')
    await shownPage(page).getByRole('tab', { name: kind }).click()
    await shownPage(page).locator('.material-tile').first().click()
    await expectRoute(page, PUBLISH)
  }
  await field.fill('先写一点')
  await choose('图文')
  await expect(form).toContainText('1/9')
  await expect(field).not.toHaveValue('先写一点')
  await choose('视频')
  await expect(form.locator('video')).toBeVisible()
  await expect(form).not.toContainText('1/9')
  // A poster replaces the video. If there is no room for another poster, the text stays as it is.
  await choose('图文')
  await expect(form.locator('video')).toHaveCount(0)
  await expect(form).toContainText('1/9')
  for (let count = 2; count <= 9; count++) {
    await choose('图文')
    await expect(form).toContainText(`${count}/9`)
  }
  await field.fill('九张都在')
  await choose('图文')
  await expectText(page, '最多9张')
  await expect(field).toHaveValue('九张都在')
  await tap(page, '重置')
  await expect(form.getByText('添加视频')).toBeVisible()
  await expect(field).toHaveValue('')
})
