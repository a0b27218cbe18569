import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
// It comes with the detector and fits no other version of it; left alone, that would ask a stranger's server for it.
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'

prepareZXingModule({ overrides: { locateFile: () => reader } })
const detector = new BarcodeDetector({ formats: ['qr_code'] })

/** The text of the QR code in a picture, or nothing where there is none. */
export async function readCode(picture: ImageBitmapSource): Promise<string | undefined> {
  const [code] = await detector.detect(picture)
  return code?.rawValue
}
