import { fail, ok, type Area } from '../../calls'
import type { SentFile } from '../../records'
import { storeFile } from '../../uploads'
import { pictureKind } from '../home/files'

const isSound = ({ content }: SentFile) => {
  const start = content.toString('latin1', 0, 3)
  return start === 'ID3' || (content[0] === 0xff && ((content[1] ?? 0) & 0xe0) === 0xe0)
}

/** Pictures and voice messages for chats. Responses are JSON sent as plain text. */
export const calls: Area = (app, world) => {
  app.post('communication/upload', ({ files }) => {
    const picture = files.find(({ field }) => field === 'path')
    const kind = picture && pictureKind(picture.content)
    if (!kind) return JSON.stringify(fail('仅支持图片文件'))
    const url = storeFile(world, `chat/${world.newId()}.${kind}`, { type: `image/${kind}`, content: picture.content })
    return JSON.stringify(ok({ url }))
  })

  app.post('communication/uploadVoice', ({ files }) => {
    const sound = files.find(({ field }) => field === 'path')
    if (!sound || !isSound(sound)) return JSON.stringify(fail('仅支持语音文件'))
    const url = storeFile(world, `chat/${world.newId()}.mp3`, { type: 'audio/mpeg', content: sound.content })
    return JSON.stringify(ok({ url }))
  })
}
