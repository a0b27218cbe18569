import type { Area } from '../calls'
import { account } from './account'
import { auth } from './auth'
import { catalogue } from './catalogue'
import { chat } from './chat'
import { chatEvents } from './chatEvents'
import { chatSocket } from './chatSocket'
import { files } from './files'
import { market } from './market'
import { phrases } from './phrases'
import { platform } from './platform'
import { stores } from './stores'
import { tabs } from './tabs'
import { wallet } from './wallet'
import { workbench } from './workbench'

// An area with state of its own makes it with `part`, and adds its outside events to `world.outside`.
export const areas: Area[] = [
  auth,
  stores,
  account,
  files,
  platform,
  catalogue,
  market,
  tabs,
  chat,
  chatSocket,
  chatEvents,
  phrases,
  wallet,
  workbench,
]
