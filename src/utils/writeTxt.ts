import { config } from '@/config'
import { files, storage, systemInfo, uploadFile } from '@/runtime/device'
import { isRecord } from './record'
import { queryString } from './url/codec'

const ERROR_LOG = 'error_log.txt'

/** Runs changes one after another, so that no line overwrites the one before. */
let last: Promise<unknown> = Promise.resolve()
function inTurn<Result>(change: () => Promise<Result>): Promise<Result> {
  const done = last.then(change, change)
  last = done
  return done
}

export const existFileAsync = (name: string) => files.exists(name)

export async function getFileEntryAsync(name: string, folder?: string) {
  const fullPath = folder ? `${folder}/${name}` : name
  if (!(await files.exists(fullPath))) await files.write(fullPath, '')
  return { name, fullPath }
}

export async function getFileAsync(name: string, folder?: string): Promise<File> {
  const { fullPath } = await getFileEntryAsync(name, folder)
  return new File([await files.read(fullPath)], name, { type: 'text/plain' })
}

export const getFileContextAsync = async (name = ERROR_LOG) => ({ result: await files.read(name) })

export const removeFile = (name = ERROR_LOG) => inTurn(() => files.remove(name))

/** Number of lines since the start, including pending ones. */
let lines = 0

export function writeContextToFileAsync(line: string, name = ERROR_LOG): Promise<void> {
  lines++
  return inTurn(async () => {
    const text = await files.read(name)
    await files.write(name, text ? `${text}\r\n${line}` : line)
  })
}

export const wholeSecond = () => Math.floor(Date.now() / 1000) * 1000

const isToday = (time: number) => new Date(time).toDateString() === new Date().toDateString()

const uploadAddress = () =>
  `${config.API_SERVER}/apishop/home/uploadAppLogs?${queryString({
    my_token: storage.text('Jtoken'),
    version: config.APP_VERSION,
    os: systemInfo().platform,
    isShopSub: storage.text('isShopSub') === '1' ? 1 : 0,
  })}`

async function upload() {
  const sent = lines
  const filePath = await inTurn(async () => ((await files.read(ERROR_LOG)) ? files.path(ERROR_LOG) : ''))
  if (!filePath) return
  const formData = { appLogs: filePath }
  const { statusCode } = await uploadFile({ url: uploadAddress(), filePath, name: 'appLogs', formData })
  // A line added in the meantime hasn't been sent: keep the file for the next upload.
  if (statusCode !== 200 || lines !== sent) return
  const record = storage.get('recordErrorLog')
  storage.set('recordErrorLog', { isUpload: true, time: wholeSecond() })
  if (isRecord(record) && !isToday(Number(record.time))) await removeFile()
}

let uploading: Promise<void> | undefined

/** Uploads the error log. If this fails, it waits for the next time, without a message. */
export const uploadErrorLog = () =>
  (uploading ??= upload()
    .catch(() => {})
    .finally(() => (uploading = undefined)))

/** Called whenever the app goes to the background or comes back. */
export async function uploadWaitingLog() {
  const record = storage.get('recordErrorLog')
  if (isRecord(record) && record.isUpload !== true) await uploadErrorLog()
}
