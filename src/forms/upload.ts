import { config } from '@/config'
import type { Answer } from '@/runtime/answer'
import { chooseImage, explainRefusal, isRefusal, storage, uploadFile, type Choice } from '@/runtime/device'
import { answerIn } from '@/utils/call'
import { queryString } from '@/utils/url/codec'

export interface PictureUpload {
  path: string
  /** Name of the form's file field. */
  name?: string
  formData?: Record<string, string>
  query?: Record<string, string | number>
  url?: string
  /** What the picture shows, for error messages. */
  what?: string
  onProgress?: (percent: number) => void
}

/** The server's record of the picture, or an error. `isLost`: no answer, so it may be retried. */
export type Uploaded = { url: string } | { failed: string; isLost?: boolean }

export const senderQuery = () => ({ my_token: storage.text('Jtoken'), isShopSub: 1 })

/** For papers, avatars and photos of the store: the back end may check the code. */
export const codedQuery = () => ({ ...senderQuery(), code: config.UPLOAD_CODE })

/** Browsers open six connections per server: this leaves two for other requests. */
export const MAX_UPLOADS = 4
let running = 0
const waiting: (() => void)[] = []

async function queueUpload<Of>(send: () => Promise<Of>): Promise<Of> {
  if (running < MAX_UPLOADS) running++
  else await new Promise<void>((go) => waiting.push(go))
  try {
    return await send()
  } finally {
    const next = waiting.shift()
    if (next) next()
    else running--
  }
}

/** Uploads one file. Unlike `request`, it has no total time limit: large photos may take long. */
export async function sendFile({
  path,
  name = 'img_path',
  formData,
  query,
  url = 'apishop/home/upload_image',
  what = '图片',
  onProgress,
}: PictureUpload): Promise<Answer<{ url?: string } | null>> {
  const address = `${config.API_SERVER}/${url}${query ? `?${queryString(query)}` : ''}`
  const failed = `${what}上传失败`
  try {
    const upload = { url: address, filePath: path, name, formData, onProgress }
    const { statusCode, data } = await queueUpload(() => uploadFile(upload))
    const answer = answerIn<{ url?: string } | null>(data)
    if ('failed' in answer) return { failed: answer.failed || failed }
    return statusCode === 200 ? answer : { failed: answer.message || failed }
  } catch {
    return { failed: `${failed}，请检查网络`, unconfirmed: 'safeToRepeat' }
  }
}

export async function uploadImage(upload: PictureUpload): Promise<Uploaded> {
  const answer = await sendFile(upload)
  if ('failed' in answer) return { failed: answer.failed, ...(answer.unconfirmed && { isLost: true }) }
  const url = answer.data?.url
  return url ? { ...answer.data, url } : { failed: `${upload.what ?? '图片'}上传失败` }
}

/** Uploads one document. `category`, such as "customer_follow", tells the server what it belongs to. */
export const uploadDocument = (
  path: string,
  category: string,
  { what = '文件', onProgress }: Pick<PictureUpload, 'what' | 'onProgress'> = {},
): Promise<Uploaded> =>
  uploadImage({
    path,
    name: category,
    formData: { fileName: category },
    query: { ...senderQuery(), fileName: category },
    url: 'apishop/home/uploadFiles',
    what,
    onProgress,
  })

/**
 * Local paths of the picked images; empty if the picker was cancelled or permission was refused (which shows an
 * explanation).
 */
export async function pickImages(choice: Choice): Promise<string[]> {
  try {
    return (await chooseImage({ sizeType: ['compressed'], ...choice })).tempFilePaths
  } catch (failure) {
    if (isRefusal(failure)) void explainRefusal('album')
    return []
  }
}
