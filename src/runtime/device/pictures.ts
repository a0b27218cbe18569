import { showToast } from '../ui/feedback'
import { atMost, pickFiles, record, type ChosenFile } from './chooser'
import { forgetFile, keepFile, readFile } from './local-files'
import { withoutNotes } from './photo-notes'
import { ability } from './shell'

export interface Choice {
  count?: number
  sizeType?: ('original' | 'compressed')[]
  sourceType?: ('album' | 'camera')[]
}

/** Rejects with `errMsg`; a phone that refuses its camera says "chooseImage:fail No filming permission". */
export interface ChosenImages {
  tempFilePaths: string[]
  tempFiles: ChosenFile[]
}

export interface ChosenVideo extends ChosenFile {
  tempFilePath: string
  duration: number
  width: number
  height: number
}

async function pick(kind: 'image' | 'video', { count = 9, sourceType = ['album', 'camera'] }: Choice) {
  const camera = !sourceType.includes('album')
  const words = kind === 'image' ? '选择图片' : '选择视频'
  const files = await pickFiles({ accept: `${kind}/*`, words, many: count > 1 && !camera, camera })
  if (files.length === 0) throw { errMsg: `choose${kind === 'image' ? 'Image' : 'Video'}:fail cancel` }
  return atMost(count, files)
}

const MUCH = 500_000
/** Of the whole picture: measured by its longer side, a long screenshot would shrink until nobody could read it. */
const MOST_DOTS = 2560 * 1920

/** Like a phone's "compressed" pictures: quick to send, and small print on papers can still be read. */
async function compressed(file: File, quality = 80): Promise<File> {
  if (file.type !== 'image/jpeg') return file
  const picture = await createImageBitmap(file).catch(() => undefined)
  if (!picture) return file
  const scale = Math.min(1, Math.sqrt(MOST_DOTS / (picture.width * picture.height)))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.round(picture.height * scale)
  const sheet = canvas.getContext('2d')
  if (!sheet) return file
  sheet.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  const smaller = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, file.type, quality / 100))
  return smaller && smaller.size < file.size ? new File([smaller], file.name, { type: file.type }) : file
}

/** Many phones can't open these photos. */
const isHeic = ({ name, type }: File) => /hei[cf]/i.test(type || name)

export const chooseImage = ability('chooseImage', async (choice: Choice = {}): Promise<ChosenImages> => {
  const tempFiles: ChosenFile[] = []
  // Where both sizes are allowed, phones take the small one too unless the user asks for the original.
  const isOriginal = choice.sizeType?.every((size) => size === 'original') ?? false
  // One after the other: nine opened photos at once are more than some phones can hold.
  for (const file of await pick('image', choice)) {
    try {
      if (isHeic(file)) (await createImageBitmap(file)).close()
      tempFiles.push(record(await withoutNotes(isOriginal || file.size <= MUCH ? file : await compressed(file))))
    } catch {
      // It may lie in the phone's cloud alone. The others come all the same.
      showToast({ title: '有图片无法打开，请选择JPG或PNG图片' })
    }
  }
  return { tempFilePaths: tempFiles.map(({ path }) => path), tempFiles }
})

/** A smaller copy of a photo, at a quality of 1 to 100; what can't be made smaller stays as it is. */
export const compressImage = ability(
  'compressImage',
  async ({ path, quality = 80 }: { path: string; quality?: number }): Promise<string> => {
    const file = await readFile(path)
    const smaller = await compressed(file, quality)
    return smaller === file ? path : keepFile(smaller)
  },
)

/** A picture as text, for calls that carry it in their body: "data:image/jpeg;base64,…". */
export const imageToBase64 = ability('imageToBase64', async (path: string): Promise<string> => {
  const file = await readFile(path)
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject({ errMsg: 'imageToBase64:fail' })
    reader.readAsDataURL(file)
  })
})

/** Length and size as the browser reads them; what it can't read counts as 0. */
function measureVideo(path: string): Promise<{ duration: number; width: number; height: number }> {
  return new Promise((resolve) => {
    const video = document.createElement('video')
    const told = () => {
      resolve({ duration: video.duration || 0, width: video.videoWidth, height: video.videoHeight })
    }
    video.onloadedmetadata = told
    video.onerror = told
    video.preload = 'metadata'
    video.src = path
  })
}

export const chooseVideo = ability(
  'chooseVideo',
  async ({ sourceType }: Pick<Choice, 'sourceType'> = {}): Promise<ChosenVideo> => {
    const [file] = (await pick('video', { count: 1, sourceType })).map(record)
    if (!file) throw { errMsg: 'chooseVideo:fail' }
    return { ...file, tempFilePath: file.path, ...(await measureVideo(file.path)) }
  },
)

/** A browser's album is its downloads. */
async function save(path: string) {
  const file = await readFile(path)
  const link = document.createElement('a')
  link.href = keepFile(file)
  link.download = file.name
  link.click()
  setTimeout(() => forgetFile(link.href), 60_000)
}

export const saveImageToAlbum = ability('saveImageToAlbum', save)
export const saveVideoToAlbum = ability('saveVideoToAlbum', save)

/** Dead lines say nothing: who waits for a picture hears of it in time. */
const LONGEST_WAIT = 30_000

/**
 * The file of a picture from anywhere, for who draws with it. One that a page has shown may lie in the browser's memory
 * without the right to be read; then it is asked for anew.
 */
export const pictureFile = ability('pictureFile', async (address: string): Promise<Blob> => {
  const signal = AbortSignal.timeout(LONGEST_WAIT)
  const answer = await fetch(address, { signal }).catch(() => fetch(address, { signal, cache: 'reload' }))
  if (!answer.ok) throw { errMsg: 'pictureFile:fail' }
  return answer.blob()
})
