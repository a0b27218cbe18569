import { defineState } from '../../state'
import type { World } from '../../world'
import { customersOf } from './sample'

export const CALLED_TEXT = '拨打了客户电话'

export const phoneCallsOf = defineState((world: World) =>
  customersOf(world).flatMap(({ last_action_log: last, sub_account_id, shop_id }) =>
    last?.action_explain === CALLED_TEXT ? [{ time: last.create_time, by: sub_account_id, shop_id }] : [],
  ),
)
