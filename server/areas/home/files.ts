import { fail, ok, type Area } from '../../calls'
import { storeFile } from '../../uploads'

/** Uploads of pictures, documents and error logs. Responses are JSON sent as plain text. */
export const calls: Area = (app, world) => {
  const keepPicture = (content?: Buffer) => {
    const kind = content && pictureKind(content)
    if (!content?.length) return fail('请选择图片')
    if (!kind) return fail('仅支持图片文件')
    return ok({ url: storeFile(world, `${world.newId()}.${kind}`, { type: `image/${kind}`, content }) }, '上传成功')
  }

  app.open.post('home/upload_image', ({ files: [picture] }) => JSON.stringify(keepPicture(picture?.content)))

  // `fileName` is the name of the field with the picture: base64, with or without the prefix of a data URL.
  app.post('home/upload_base64', ({ body }) => {
    const text = body.text(body.text('fileName')).replace(/^data:[^,]*,/, '')
    return keepPicture(Buffer.from(text, 'base64'))
  })

  app.open.post('home/uploadFiles', ({ files: [file] }) => {
    if (!file?.content.length) return JSON.stringify(fail('请选择文件'))
    // Only plain extensions: the # in "报价.v2#终稿" would break the URL.
    const [ending = ''] = /\.\w+$/.exec(file.name) ?? []
    const url = storeFile(world, `${world.newId()}${ending}`, { type: file.type, content: file.content })
    return JSON.stringify(ok({ url }, '上传成功'))
  })

  app.open.post('home/uploadAppLogs', ({ files }) => {
    const isSent = files.some(({ field }) => field === 'appLogs')
    return JSON.stringify(isSent ? ok() : fail('没有收到日志'))
  })
}

/** Detects the type of a picture by its first bytes, as phones send unreliable names and types. */
export function pictureKind(content: Buffer): string | undefined {
  const start = content.toString('latin1', 0, 12)
  if (start.startsWith('\x89PNG')) return 'png'
  if (start.startsWith('\xff\xd8\xff')) return 'jpeg'
  if (start.startsWith('GIF8')) return 'gif'
  if (/^RIFF.{4}WEBP/s.test(start)) return 'webp'
  if (/^.{4}ftyp(heic|heix|mif1)/s.test(start)) return 'heic'
}
