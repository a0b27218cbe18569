import { askCode } from './codes'
import { ability } from './shell'

export const scanCode = ability('scanCode', async (): Promise<string> => {
  const text = await askCode()
  if (text === undefined) throw { errMsg: 'scanCode:fail cancel' }
  return text
})
