import { keepFile } from './local-files'
import { ability } from './shell'

const LONGEST = 60_000
/** Plenty for a voice, and a minute of it stays below 400 KB. */
const RATE = 24_000
const KILOBITS = 48

const loadEncoder = () => import('wasm-media-encoders')

/** Browsers record in formats of their own, which not every phone can play. */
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
    // The screen goes on moving meanwhile.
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
    // The finger has left the key while the phone was still asking.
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
    return keepFile(await toMp3(new Blob(parts, { type: recorder.mimeType })), 'sound.mp3')
  } finally {
    for (const track of microphone.getTracks()) track.stop()
  }
}

export const recorder = {
  /**
   * Records until `stop`, for a minute at most, and then gives the local path of the sound. Rejects with `errMsg`:
   * "startRecorder:fail No Permission" when the app may not listen.
   */
  start: ability('startRecorder', record),
  stop: ability('stopRecorder', (): void => stopRecording()),
}

export type SoundEnd = 'ended' | 'stopped' | 'failed'

let stopPlaying = () => {}

export const player = {
  /** Plays a sound from its start, in place of the one that plays, and tells how it ended. */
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
