import { config } from '@/config'
import { chooseImage, storage, uploadFile, type Choice } from '@/runtime/device'
import { dataOf } from '@/runtime/answer'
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

/** Sends one picture, beside the HTTP client: a large photo over a weak network takes as long as it takes. */
export async function uploadImage({
  path,
  name = 'img_path',
  formData,
  query,
  url = 'apishop/home/upload_image',
  what = '图片',
  onProgress,
}: PictureUpload): Promise<Uploaded> {
  const address = `${config.API_SERVER}/${url}${query ? `?${queryString(query)}` : ''}`
  try {
    const { statusCode, data } = await uploadFile({ url: address, filePath: path, name, formData, onProgress })
    const answer = answerIn<{ url?: string } | null>(data)
    const stored = statusCode === 200 && dataOf(answer)
    if (stored && stored.url) return { ...stored, url: stored.url }
    return { failed: ('failed' in answer ? answer.failed : answer.words) || `${what}上传失败` }
  } catch {
    return { failed: `${what}上传失败，请检查网络`, isLost: true }
  }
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

/** Local paths of what the user picked; none when the picker was left or refused. */
export async function pickImages(choice: Choice): Promise<string[]> {
  try {
    return (await chooseImage({ sizeType: ['compressed'], ...choice })).tempFilePaths
  } catch {
    return []
  }
}
