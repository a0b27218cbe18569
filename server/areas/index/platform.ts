import { fail, ok, type Area } from '../../calls'
import { defineState } from '../../state'
import type { World } from '../../world'
import { documents } from './documents'
import { officers, settings, wechatCodes } from './settings'

const newestAppOf = defineState(() => ({ version: '2.5.6', content: '', downloadUrl: '', to_update: false }))

/** Announces a new version of the app. Its package is a dummy. */
export function release(world: World, version: string, content: string, downloadUrl = `/uploads/app/${version}.apk`) {
  world.uploads.set(`app/${version}.apk`, { type: 'application/octet-stream', content: Buffer.alloc(3_400_000) })
  Object.assign(newestAppOf(world), { version, content, downloadUrl, to_update: true })
}

export const calls: Area = (app, world) => {
  documents(world)
  wechatCodes(world)

  app.open.get('index/getSystemConfig', () => {
    const app_version = newestAppOf(world)
    const { version } = app_version
    return ok({ app_version, version: { ios_newversion: version, android_newversion: version }, ...settings })
  })

  app.get('index/getZhuanYuan', ({ query }) => {
    const officer = officers[query.text('type')]
    return officer ? ok(officer) : fail('暂无专员')
  })

  app.http.get('/index/index/article', (request, reply) =>
    reply.redirect(`/uploads/documents/article-${request.call.query.number('article_id')}.html`),
  )

  world.simulatedEvents.push({
    name: 'release',
    label: '发布新版本',
    fields: [
      { name: 'version', label: '版本' },
      { name: 'content', label: '说明' },
      { name: 'downloadUrl', label: '下载地址（可留空）' },
    ],
    run: (input) =>
      release(world, input.text('version'), input.text('content'), input.text('downloadUrl') || undefined),
  })
}
