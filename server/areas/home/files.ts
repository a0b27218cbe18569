import { extname } from 'node:path'
import { ok, refuse, type Area } from '../../calls'
import { part } from '../../part'
import type { StoredFile } from '../../records'

const errorLogsOf = part((): string[] => [])

/** In bytes. Beyond it the oldest go: whoever is in the same network can send, and all of it lies in memory. */
const ROOM = 300e6

/** Pictures, documents and error logs that the app sends as files. The answers are JSON written as plain text. */
export const calls: Area = (app, world) => {
  const kept: { name: string; size: number }[] = []
  const keep = (name: string, file: StoredFile) => {
    world.uploads.set(name, file)
    kept.push({ name, size: file.content.length })
    while (kept.reduce((sum, { size }) => sum + size, 0) > ROOM) world.uploads.delete(kept.shift()?.name ?? '')
    return ok({ url: `/uploads/${name}` }, '上传成功')
  }

  const keepPicture = (content?: Buffer) => {
    const kind = content && pictureKind(content)
    if (!content?.length) return refuse('请选择图片')
    if (!kind) return refuse('仅支持图片文件')
    return keep(`${world.newId()}.${kind}`, { type: `image/${kind}`, content })
  }

  app.open.post('home/upload_image', ({ files: [picture] }) => JSON.stringify(keepPicture(picture?.content)))

  // The picture stands as text under the name of its kind, with or without what says that it is one.
  app.post('home/upload_base64', ({ body }) => {
    const text = body.text(body.text('fileName')).replace(/^data:[^,]*,/, '')
    return keepPicture(Buffer.from(text, 'base64'))
  })

  app.open.post('home/uploadFiles', ({ files: [file] }) => {
    if (!file?.content.length) return JSON.stringify(refuse('请选择文件'))
    return JSON.stringify(keep(`${world.newId()}${extname(file.name)}`, { type: file.type, content: file.content }))
  })

  app.open.post('home/uploadAppLogs', ({ files }) => {
    const log = files.find(({ field }) => field === 'appLogs')
    if (!log) return JSON.stringify(refuse('没有收到日志'))
    errorLogsOf(world).push(log.content.toString())
    return JSON.stringify(ok())
  })
}

/** The kind of a picture by its first bytes: phones name and label their files as they like. */
export function pictureKind(content: Buffer): string | undefined {
  const start = content.toString('latin1', 0, 12)
  if (start.startsWith('\x89PNG')) return 'png'
  if (start.startsWith('\xff\xd8\xff')) return 'jpeg'
  if (start.startsWith('GIF8')) return 'gif'
  if (/^RIFF.{4}WEBP/s.test(start)) return 'webp'
  if (/^.{4}ftyp(heic|heix|mif1)/s.test(start)) return 'heic'
}
