import { showToast } from '../ui/feedback'
import { pickFiles, toChosenFile, type ChosenFile } from './chooser'
import { ability } from './shell'

interface DocumentChoice {
  /** Such as ".pdf,.docx"; otherwise any file. */
  accept?: string
  /** In megabytes. */
  maxSize?: number
}

const choose = ability('chooseFile', async ({ accept = '' }: DocumentChoice): Promise<ChosenFile> => {
  const [file] = await pickFiles({ accept, prompt: '选择文件' })
  if (!file) throw { errMsg: 'chooseFile:fail cancel' }
  return toChosenFile(file)
})

/** Lets the user pick a document. Rejects if they cancel or, with a toast, if it is too large. */
export async function chooseFile(choice: DocumentChoice = {}): Promise<ChosenFile> {
  const file = await choose(choice)
  const { maxSize = Infinity } = choice
  if (file.size <= maxSize * 1024 * 1024) return file
  showToast({ title: `文件大小不能超过${maxSize}MB` })
  throw { errMsg: 'chooseFile:fail too large' }
}
