import { ok, paged, refuse, type Area } from '../calls'
import { feedbackTypes, officers, releases, schoolCategories, settings } from '../sample/platform'

/** The platform behind the app: its settings and officers, and what people tell it. */
export const platform: Area = (app, world) => {
  app.open.get('/apishop/index/getSystemConfig', () => {
    const { version } = world.newestApp
    return ok({
      app_version: world.newestApp,
      version: { ios_newversion: version, android_newversion: version },
      ...settings,
    })
  })

  app.get('/apishop/index/getZhuanYuan', ({ query }) => {
    const officer = officers[query.text('type')]
    return officer ? ok(officer) : refuse('暂无专员')
  })

  app.get('/apishop/appFunction', () => {
    const rows = releases(world.now())
    return ok({ data: rows, total: rows.length })
  })

  app.get('/apishop/carSchool/categoryList', () => ok(schoolCategories))

  app.http.get('/index/index/article', (request, reply) =>
    reply.redirect(`/uploads/documents/article-${request.call.query.number('article_id')}.html`),
  )

  app.get('/apishop/home/feedbackTypeList', () => ok(feedbackTypes))

  app.post('/apishop/home/storeFeedback', ({ account, body }) => {
    const missing = body.missing({ content: '请输入您的意见' })
    if (missing) return refuse(missing)
    world.feedback.unshift({
      id: world.newId(),
      account_id: account.id,
      type: body.number('type', -1),
      canContact: body.number('canContact'),
      content: body.text('content'),
      gallery: body.list('enclosure').map((path) => ({ path: String(path) })),
      create_time: world.now(),
      process_content: '',
      update_time: world.now(),
    })
    return ok(null, '感谢您的反馈')
  })

  app.get('/apishop/home/feedbackList', ({ account, query }) => {
    const { name, head_image } = account
    const own = world.feedback.filter(({ account_id }) => account_id === account.id)
    return ok(paged(own, query).data.map((row) => ({ ...row, subAccount: { name, head_image } })))
  })

  app.post('/apishop/shop/complaint', ({ account, body }) => {
    const missing = body.missing({ content: '请填写投诉内容', complaintUserID: '投诉对象不存在' })
    if (missing) return refuse(missing)
    world.complaints.push({ account_id: account.id, ...body.all })
    return ok(null, '投诉已提交')
  })

  app.post('/apishop/shop/addEventTrace', ({ account, body }) => {
    world.traces.push({ account_id: account.id, eventID: body.text('eventID'), ext: body.record('ext').all })
    return ok()
  })
}
