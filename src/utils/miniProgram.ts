import { config } from '@/config'
import { shareServices } from '@/runtime/device'

/** Opens a page of the customers' mini-program. Does nothing on a phone without WeChat. */
export async function openMiniProgram(path: string) {
  const services = await shareServices().catch(() => [])
  const program = { id: config.XIAO_CHENG_XU_ID, type: config.XIAO_CHENG_XU_SHARE_TYPE, path }
  await services
    .find(({ id }) => id === 'weixin')
    ?.launchMiniProgram(program)
    .catch(() => {})
}
