import { part } from '../../part'
import { DAY, HOUR } from '../../sample'
import { partnersOf } from './partners'

/** As the app tells of a call to a partner, and of a chat with him. */
export const CONTACTED = ['70012', '70013']

/** When the staff have called their partners or written to them. */
export const partnerContactsOf = part((world) =>
  partnersOf(world).flatMap(({ sub_account_id: by, shop_id }, index) =>
    [2, 19, 44].map((days) => ({ time: world.now() - (days + (index % 13)) * DAY - index * HOUR, by, shop_id })),
  ),
)
