import { FIRST_CIRCLE, FIRST_COMMENT } from '../../server/areas/workCircle/notices'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = () => ({
  '/pages/marketing/momentDetail/momentDetail': { id: FIRST_CIRCLE },
  '/pages/marketing/customerCircleDetail/customerCircleDetail': { id: FIRST_CIRCLE - 1 },
  '/pages/management/replyComment/replyComment': { gzqID: FIRST_CIRCLE, commentID: FIRST_COMMENT },
})
