import type { Area } from '../calls'
import { auth } from './auth'
import { catalogue } from './catalogue'
import { platform } from './platform'

export const areas: Area[] = [auth, catalogue, platform]
