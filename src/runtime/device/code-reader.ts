import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
// Must be the file of the detector's own version. By default, the detector would load it from a foreign server.
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'

prepareZXingModule({ overrides: { locateFile: () => reader } })
const detector = new BarcodeDetector({ formats: ['qr_code'] })

export async function readCode(picture: ImageBitmapSource): Promise<string | undefined> {
  const [code] = await detector.detect(picture)
  return code?.rawValue
}
