import { keepDownload } from './cache'
import { readFile } from './local-files'
import { ability } from './shell'

interface Sent {
  method: 'GET' | 'POST'
  url: string
  body?: FormData
  binary?: boolean
  onProgress?: (percent: number) => void
}

/**
 * Timeout in milliseconds without any progress. There is no limit for the whole transfer: a video can take long on a
 * weak network.
 */
const LONGEST_SILENCE = 60_000

function send({ method, url, body, binary, onProgress }: Sent): Promise<XMLHttpRequest> {
  return new Promise((resolve, reject) => {
    const call = new XMLHttpRequest()
    call.open(method, url)
    if (binary) call.responseType = 'blob'
    let timer: ReturnType<typeof setTimeout>
    const restartTimer = () => {
      clearTimeout(timer)
      timer = setTimeout(() => call.abort(), LONGEST_SILENCE)
    }
    const source = body ? call.upload : call
    source.addEventListener('progress', ({ loaded, total }) => {
      restartTimer()
      if (total > 0) onProgress?.(Math.floor((loaded / total) * 100))
    })
    call.addEventListener('load', () => resolve(call))
    call.addEventListener('loadend', () => {
      clearTimeout(timer)
      // Has no effect once the promise is resolved.
      reject({ errMsg: body ? 'uploadFile:fail' : 'downloadFile:fail' })
    })
    restartTimer()
    call.send(body)
  })
}

export interface Upload {
  url: string
  filePath: string
  /** Name of the form field for the file. */
  name: string
  formData?: Record<string, string | number>
  onProgress?: (percent: number) => void
}

export const uploadFile = ability(
  'uploadFile',
  async ({ url, filePath, name, formData = {}, onProgress }: Upload): Promise<{ statusCode: number; data: string }> => {
    const file = await readFile(filePath).catch(() => Promise.reject({ errMsg: 'uploadFile:fail file not found' }))
    const body = new FormData()
    for (const [key, value] of Object.entries(formData)) body.append(key, String(value))
    body.append(name, file)
    const { status, responseText } = await send({ method: 'POST', url, body, onProgress })
    return { statusCode: status, data: responseText }
  },
)

export const downloadFile = ability(
  'downloadFile',
  async ({
    url,
    onProgress,
  }: {
    url: string
    onProgress?: (percent: number) => void
  }): Promise<{ statusCode: number; tempFilePath: string }> => {
    const { status, response } = await send({ method: 'GET', url, binary: true, onProgress })
    return { statusCode: status, tempFilePath: keepDownload(response, url.split(/[?#]/)[0]?.split('/').pop()) }
  },
)
