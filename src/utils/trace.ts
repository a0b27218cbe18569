import { post } from './call'

/** Tells the platform what its screens are used for: five digits name the screen or action. */
export const leaveTrace = (eventID: string | number, ext?: object) =>
  post('shop/addEventTrace', { eventID, ext }, { quiet: true })
