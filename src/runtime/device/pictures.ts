import { showModal, showToast } from '../ui/feedback'
import { whileChoosing } from './life'
import { forgetFile, keepFile, readFile } from './local-files'
import { ability } from './shell'

export interface Choice {
  count?: number
  sizeType?: ('original' | 'compressed')[]
  sourceType?: ('album' | 'camera')[]
}

export interface ChosenFile {
  path: string
  size: number
  name: string
  type: string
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

function openChooser(accept: string, many: boolean, camera: boolean): Promise<File[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input')
    Object.assign(input, { type: 'file', accept, multiple: many, hidden: true })
    if (camera) input.setAttribute('capture', 'environment')
    // Older browsers don't tell of a cancelled chooser; who touches the page again has closed it.
    const touched = () => setTimeout(finish, 1000)
    const finish = () => {
      window.removeEventListener('pointerdown', touched, true)
      input.remove()
      resolve([...(input.files ?? [])])
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    window.addEventListener('pointerdown', touched, true)
    document.body.append(input)
    input.click()
  })
}

async function pick(kind: 'image' | 'video', { count = 9, sourceType = ['album', 'camera'] }: Choice) {
  // Browsers open a chooser only right after a tap.
  if (navigator.userActivation?.isActive === false) {
    await showModal({ content: kind === 'image' ? '选择图片' : '选择视频', showCancel: false })
  }
  const camera = !sourceType.includes('album')
  const files = await whileChoosing(() => openChooser(`${kind}/*`, count > 1 && !camera, camera))
  if (files.length === 0) throw { errMsg: `choose${kind === 'image' ? 'Image' : 'Video'}:fail cancel` }
  if (files.length > count) showToast({ title: `最多选择${count}个` })
  return files.slice(0, count)
}

const MUCH = 500_000
const LONGEST_SIDE = 2560

/** Like a phone's "compressed" pictures: quick to send, and small print on papers can still be read. */
async function compressed(file: File): Promise<File> {
  if (file.type !== 'image/jpeg' || file.size <= MUCH) return file
  const picture = await createImageBitmap(file).catch(() => undefined)
  if (!picture) return file
  const scale = Math.min(1, LONGEST_SIDE / Math.max(picture.width, picture.height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.round(picture.height * scale)
  const sheet = canvas.getContext('2d')
  if (!sheet) return file
  sheet.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  const smaller = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, file.type, 0.8))
  return smaller && smaller.size < file.size ? new File([smaller], file.name, { type: file.type }) : file
}

const record = (file: File): ChosenFile => ({
  path: keepFile(file),
  size: file.size,
  name: file.name,
  type: file.type,
})

export const chooseImage = ability('chooseImage', async (choice: Choice = {}): Promise<ChosenImages> => {
  const tempFiles: ChosenFile[] = []
  // Where both sizes are allowed, phones take the small one too unless the user asks for the original.
  const isOriginal = choice.sizeType?.every((size) => size === 'original') ?? false
  // One after the other: nine opened photos at once are more than some phones can hold.
  for (const file of await pick('image', choice)) tempFiles.push(record(isOriginal ? file : await compressed(file)))
  return { tempFilePaths: tempFiles.map(({ path }) => path), tempFiles }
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
