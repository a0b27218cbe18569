import { date } from './date'
import { upload } from './upload'

export const $Helper = Object.freeze({ date, upload })
