import { askCode } from './codes'
import { ability } from './shell'

/** The text of a QR code that the camera sees; rejects when the scanner was closed. */
export const scanCode = ability('scanCode', async (): Promise<string> => {
  const text = await askCode()
  if (text === undefined) throw { errMsg: 'scanCode:fail cancel' }
  return text
})
