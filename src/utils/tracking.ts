import { post } from './call'

/** Records a usage event for the platform. `eventID` has five digits and names the screen or action. */
export const trackEvent = (eventID: string | number, ext?: object) =>
  post('shop/addEventTrace', { eventID, ext }, { quiet: true })
