import { mkdirSync, writeFileSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { launchOptions } from '../../playwright.config'
import { videos } from './posters'

const FOLDER = 'public/static/sample/films'

/** Records videos of three seconds in the browser that also runs the tests: nothing else here can encode them. */
export async function recordVideos() {
  const browser = await chromium.launch(launchOptions)
  const screen = await browser.newPage()
  // tsx adds calls of a helper to inner functions, which the page doesn't have.
  await screen.addInitScript('globalThis.__name = (named) => named')
  await screen.goto('about:blank')
  mkdirSync(FOLDER, { recursive: true })
  for (const { file, background, car } of videos) {
    const content = await screen.evaluate(record, { background, car })
    writeFileSync(`${FOLDER}/${file}.mp4`, Buffer.from(content, 'base64'))
  }
  await browser.close()
}

/** Runs in the page. Records a car that drives past and returns the video in Base64. */
async function record({ background, car }: { background: string; car: string }): Promise<string> {
  const [width, height, seconds] = [480, 270, 3]
  const picture = async (body: string) => {
    const image = new Image()
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${body}</svg>`
    image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`
    await image.decode()
    return image
  }
  const [still, moving] = await Promise.all([picture(background), picture(car)])
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const pen = canvas.getContext('2d')
  const draw = (time: number) => {
    pen?.drawImage(still, 0, 0)
    pen?.drawImage(moving, width - (time / seconds) * (width + 230), 134)
  }
  draw(0.9)
  const recorder = new MediaRecorder(canvas.captureStream(12), {
    mimeType: 'video/mp4;codecs=avc1.42E01E',
    videoBitsPerSecond: 60_000,
  })
  const parts: Blob[] = []
  recorder.addEventListener('dataavailable', ({ data }) => parts.push(data))
  const ended = new Promise((resolve) => recorder.addEventListener('stop', resolve))
  recorder.start()
  for (let frame = 0; frame <= seconds * 12; frame++) {
    draw(0.9 + (frame / 12) * 0.5)
    await new Promise((next) => setTimeout(next, 1000 / 12))
  }
  recorder.stop()
  await ended
  const bytes = new Uint8Array(await new Blob(parts).arrayBuffer())
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))
}
