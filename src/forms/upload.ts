import { config } from '@/config'
import { chooseImage, explainRefusal, isRefusal, storage, uploadFile, type Choice } from '@/runtime/device'
import type { Answer } from '@/runtime/answer'
import { answerIn } from '@/utils/call'
import { queryString } from '@/utils/url/codec'

export interface PictureUpload {
  /** Local path of the picture. */
  path: string
  /** The file field; many forms name it after what the picture shows. */
  name?: string
  formData?: Record<string, string>
  query?: Record<string, string | number>
  /** Path below the API server. */
  url?: string
  /** What it is, for the words when it doesn't arrive. */
  what?: string
  onProgress?: (percent: number) => void
}

/** The server's record of the stored picture, or why there is none; what was lost on its way may be sent again. */
export type Uploaded = { url: string } | { failed: string; isLost?: boolean }

/** What the back end is told about the sender, where a form tells it anything. */
export const senderQuery = () => ({ my_token: storage.text('Jtoken'), isShopSub: 1 })

/** Papers, avatars and photos of the store bring a code along, which the back end may check. */
export const codedQuery = () => ({ ...senderQuery(), code: config.UPLOAD_CODE })

/** Browsers have six requests to one server on their way at a time: two stay free for what the user does meanwhile. */
export const LINES = 4
let taken = 0
const waiting: (() => void)[] = []

async function onFreeLine<Of>(send: () => Promise<Of>): Promise<Of> {
  if (taken < LINES) taken++
  else await new Promise<void>((go) => waiting.push(go))
  try {
    return await send()
  } finally {
    const next = waiting.shift()
    if (next) next()
    else taken--
  }
}

/** Sends one file, beside the HTTP client: a large photo over a weak network takes as long as it takes. */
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
    const { statusCode, data } = await onFreeLine(() => uploadFile(upload))
    const answer = answerIn<{ url?: string } | null>(data)
    if ('failed' in answer) return { failed: answer.failed || failed }
    return statusCode === 200 ? answer : { failed: answer.words || failed }
  } catch {
    return { failed: `${failed}，请检查网络`, lost: 'harmless' }
  }
}

/** Sends one picture that the form will name by its address. */
export async function uploadImage(upload: PictureUpload): Promise<Uploaded> {
  const answer = await sendFile(upload)
  if ('failed' in answer) return { failed: answer.failed, ...(answer.lost && { isLost: true }) }
  const url = answer.data?.url
  return url ? { ...answer.data, url } : { failed: `${upload.what ?? '图片'}上传失败` }
}

/** Sends one document. The category, such as "customer_follow", tells the server what it belongs to. */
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

/** Local paths of what the user picked; none when the picker was left or refused, which is explained. */
export async function pickImages(choice: Choice): Promise<string[]> {
  try {
    return (await chooseImage({ sizeType: ['compressed'], ...choice })).tempFilePaths
  } catch (failure) {
    if (isRefusal(failure)) void explainRefusal('album')
    return []
  }
}
