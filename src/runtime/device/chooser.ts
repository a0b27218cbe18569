import { showModal, showToast } from '../ui/feedback'
import { whileChoosing } from './life'
import { createLocalPath } from './local-files'

export interface ChosenFile {
  path: string
  size: number
  name: string
  type: string
}

function openChooser(accept: string, many: boolean, camera: boolean): Promise<File[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input')
    Object.assign(input, { type: 'file', accept, multiple: many, hidden: true })
    if (camera) input.setAttribute('capture', 'environment')
    // Older browsers fire no `cancel` event. There, the next touch of the page means that the chooser has closed.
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

interface Question {
  /** Accepted file types, as in the `accept` attribute of a file input. */
  accept: string
  /** Text of the dialog that is shown if the browser requires another tap. */
  prompt: string
  many?: boolean
  camera?: boolean
}

/** Returns the picked files; empty if the user cancels. */
export async function pickFiles({ accept, prompt, many = false, camera = false }: Question): Promise<File[]> {
  // Browsers open a chooser only right after a tap.
  if (navigator.userActivation?.isActive === false) await showModal({ content: prompt, showCancel: false })
  return whileChoosing(() => openChooser(accept, many, camera))
}

export function atMost(count: number, files: File[]): File[] {
  if (files.length > count) showToast({ title: `最多选择${count}个` })
  return files.slice(0, count)
}

export const toChosenFile = (file: File): ChosenFile => ({
  path: createLocalPath(file),
  size: file.size,
  name: file.name,
  type: file.type,
})
