import { DAY, HOUR } from '../../sample'
import { defineState } from '../../state'
import { partnersOf } from './partners'

/** Event ids that the app reports for a call and for a chat with a partner. */
export const CONTACTED = ['70012', '70013']

/** Calls and chats of the staff with their partners. */
export const partnerContactsOf = defineState((world) =>
  partnersOf(world).flatMap(({ sub_account_id: by, shop_id }, index) =>
    [2, 19, 44].map((days) => ({ time: world.now() - (days + (index % 13)) * DAY - index * HOUR, by, shop_id })),
  ),
)
