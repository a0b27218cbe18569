import { showToast } from '../ui/feedback'
import { atMost, pickFiles, toChosenFile, type ChosenFile } from './chooser'
import { createLocalPath, revokeLocalPath, readFile } from './local-files'
import { stripMetadata } from './photo-metadata'
import { ability } from './shell'

export interface Choice {
  count?: number
  sizeType?: ('original' | 'compressed')[]
  sourceType?: ('album' | 'camera')[]
}

/**
 * Result of `chooseImage`. Without permission for the camera, it rejects with the `errMsg` "chooseImage:fail No
 * filming permission".
 */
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
  const prompt = kind === 'image' ? '选择图片' : '选择视频'
  const files = await pickFiles({ accept: `${kind}/*`, prompt, many: count > 1 && !camera, camera })
  if (files.length === 0) throw { errMsg: `choose${kind === 'image' ? 'Image' : 'Video'}:fail cancel` }
  return atMost(count, files)
}

const COMPRESS_ABOVE = 500_000
/** Limits all pixels, not the longer side: a long screenshot would become unreadable. */
const MAX_PIXELS = 2560 * 1920

/** Redraws a photo as a JPEG of at most `MAX_PIXELS`. Rejects if this phone can't open it. */
async function toJpeg(file: File, quality = 80): Promise<File> {
  const picture = await createImageBitmap(file)
  const scale = Math.min(1, Math.sqrt(MAX_PIXELS / (picture.width * picture.height)))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.round(picture.height * scale)
  const context = canvas.getContext('2d')
  context?.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  const type = 'image/jpeg'
  const drawn = context && (await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, quality / 100)))
  if (!drawn) throw new Error('Not enough memory to draw the photo')
  return new File([drawn], file.name.replace(/\.hei[cf]$/i, '.jpg'), { type })
}

/** Makes a photo smaller, for a quick upload. Small print on documents must stay readable. */
async function compressed(file: File, quality?: number): Promise<File> {
  if (file.type !== 'image/jpeg') return file
  const smaller = await toJpeg(file, quality).catch(() => file)
  return smaller.size < file.size ? smaller : file
}

/** The format of iPhones, which most other phones can't open. */
const isHeic = ({ name, type }: File) => /hei[cf]/i.test(type || name)

export const chooseImage = ability('chooseImage', async (choice: Choice = {}): Promise<ChosenImages> => {
  const tempFiles: ChosenFile[] = []
  // If both sizes are allowed, use the compressed one, as phones do unless the user asks for the original.
  const isOriginal = choice.sizeType?.every((size) => size === 'original') ?? false
  // One after the other: some phones don't have enough memory for nine open photos.
  for (const file of await pick('image', choice)) {
    try {
      const keepsSize = isOriginal || file.size <= COMPRESS_ABOVE
      const photo = isHeic(file) ? await toJpeg(file) : keepsSize ? file : await compressed(file)
      tempFiles.push(toChosenFile(await stripMetadata(photo)))
    } catch {
      // It may only exist in the phone's cloud. The other photos are still added.
      showToast({ title: '有图片无法打开，请选择JPG或PNG图片' })
    }
  }
  return { tempFilePaths: tempFiles.map(({ path }) => path), tempFiles }
})

/** Returns the path of a smaller copy, at a quality of 1 to 100, or the same path if it can't be made smaller. */
export const compressImage = ability(
  'compressImage',
  async ({ path, quality = 80 }: { path: string; quality?: number }): Promise<string> => {
    const file = await readFile(path)
    const smaller = await compressed(file, quality)
    return smaller === file ? path : createLocalPath(smaller)
  },
)

/** Returns the picture as a data URL, for requests that contain it in their body. */
export const imageToBase64 = ability('imageToBase64', async (path: string): Promise<string> => {
  const file = await readFile(path)
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject({ errMsg: 'imageToBase64:fail' })
    reader.readAsDataURL(file)
  })
})

/** Returns duration and size; 0 if the browser can't read them. */
function measureVideo(path: string): Promise<{ duration: number; width: number; height: number }> {
  return new Promise((resolve) => {
    const video = document.createElement('video')
    const finish = () => {
      resolve({ duration: video.duration || 0, width: video.videoWidth, height: video.videoHeight })
    }
    video.onloadedmetadata = finish
    video.onerror = finish
    video.preload = 'metadata'
    video.src = path
  })
}

export const chooseVideo = ability(
  'chooseVideo',
  async ({ sourceType }: Pick<Choice, 'sourceType'> = {}): Promise<ChosenVideo> => {
    const [file] = (await pick('video', { count: 1, sourceType })).map(toChosenFile)
    if (!file) throw { errMsg: 'chooseVideo:fail' }
    return { ...file, tempFilePath: file.path, ...(await measureVideo(file.path)) }
  },
)

/** A browser has no album: it downloads the file. */
async function save(path: string) {
  const file = await readFile(path)
  const link = document.createElement('a')
  link.href = createLocalPath(file)
  link.download = file.name
  link.click()
  setTimeout(() => revokeLocalPath(link.href), 60_000)
}

export const saveImageToAlbum = ability('saveImageToAlbum', save)
export const saveVideoToAlbum = ability('saveVideoToAlbum', save)

/** Timeout in milliseconds: a dead connection reports no error. */
const LONGEST_WAIT = 30_000

/**
 * Returns the file behind any picture URL, for drawing it. If a page has already shown the picture, the browser's
 * cache may hold a copy that scripts can't read (CORS), so it is loaded again.
 */
export const pictureFile = ability('pictureFile', async (address: string): Promise<Blob> => {
  const signal = AbortSignal.timeout(LONGEST_WAIT)
  const answer = await fetch(address, { signal }).catch(() => fetch(address, { signal, cache: 'reload' }))
  if (!answer.ok) throw { errMsg: 'pictureFile:fail' }
  return answer.blob()
})
