import { createLocalPath } from './local-files'
import { ability } from './shell'

const LONGEST = 60_000
/** Enough for speech, and a minute takes less than 400 KB. */
const RATE = 24_000
const KILOBITS = 48

const loadEncoder = () => import('wasm-media-encoders')

/** Converts a recording to MP3. Browsers record in various formats, which not every phone can play. */
async function toMp3(recorded: Blob): Promise<Blob> {
  const { createMp3Encoder } = await loadEncoder()
  const sound = await new OfflineAudioContext(1, 1, RATE).decodeAudioData(await recorded.arrayBuffer())
  const samples = sound.getChannelData(0)
  const encoder = await createMp3Encoder()
  encoder.configure({ sampleRate: RATE, channels: 1, bitrate: KILOBITS })
  const parts: Uint8Array<ArrayBuffer>[] = []
  const step = 5 * RATE
  for (let at = 0; at < samples.length; at += step) {
    parts.push(new Uint8Array(encoder.encode([samples.subarray(at, at + step)])))
    // Lets the screen update in between.
    await new Promise((resolve) => setTimeout(resolve))
  }
  parts.push(new Uint8Array(encoder.finalize()))
  return new Blob(parts, { type: 'audio/mpeg' })
}

let stopRecording = () => {}

async function record(_: { format: 'mp3' }): Promise<string> {
  stopRecording()
  let isStopped = false
  const stopped = new Promise<void>((resolve) => {
    stopRecording = () => {
      isStopped = true
      resolve()
    }
  })
  const stop = stopRecording
  const microphone = await navigator.mediaDevices?.getUserMedia({ audio: true }).catch(() => undefined)
  if (!microphone) throw { errMsg: 'startRecorder:fail No Permission' }
  try {
    // The user has released the button while the phone was still asking for permission.
    if (isStopped) throw { errMsg: 'startRecorder:fail cancel' }
    const recorder = new MediaRecorder(microphone)
    const parts: Blob[] = []
    recorder.ondataavailable = ({ data }) => parts.push(data)
    const ended = new Promise((resolve) => (recorder.onstop = resolve))
    recorder.start()
    loadEncoder().catch(() => undefined)
    const limit = setTimeout(stop, LONGEST)
    await Promise.race([stopped, ended])
    clearTimeout(limit)
    if (recorder.state !== 'inactive') recorder.stop()
    await ended
    return createLocalPath(await toMp3(new Blob(parts, { type: recorder.mimeType })), 'sound.mp3')
  } finally {
    for (const track of microphone.getTracks()) track.stop()
  }
}

export const recorder = {
  /**
   * Records until `stop`, for a minute at most, and returns the local path of the recording. Without permission, it
   * rejects with the `errMsg` "startRecorder:fail No Permission".
   */
  start: ability('startRecorder', record),
  stop: ability('stopRecorder', (): void => stopRecording()),
}

export type SoundEnd = 'ended' | 'stopped' | 'failed'

let stopPlaying = () => {}

export const player = {
  play: ability('playSound', (url: string): Promise<SoundEnd> => {
    stopPlaying()
    return new Promise((resolve) => {
      const sound = new Audio(url)
      const finish = (end: SoundEnd) => () => {
        sound.pause()
        resolve(end)
      }
      stopPlaying = finish('stopped')
      sound.onended = finish('ended')
      sound.onerror = finish('failed')
      sound.play().catch(finish('failed'))
    })
  }),
  stop: ability('stopSound', (): void => stopPlaying()),
}
