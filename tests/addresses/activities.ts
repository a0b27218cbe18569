import { activitiesOf, activityRow } from '../../server/areas/activity/activities'
import { activityOf, draftOfActivity } from '../../src/model/activity'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const [first] = activitiesOf(world)
  const draft = first && draftOfActivity(activityOf(activityRow(world, first)))
  return {
    '/pages/marketing/storeActivityForm/storeActivityForm': { type: 'edit', id: first?.id },
    '/pages/marketing/storeActCarxing/storeActCarxing': { dataList: JSON.stringify(draft?.cars) },
    '/pages/marketing/editor/editor': { content: JSON.stringify(draft?.rule) },
    '/pages/shop/storePreview/storePreview': { type: 'activity', actItem: JSON.stringify(draft) },
    '/pages/shop/previewActdetail/previewActdetail': { data: JSON.stringify(draft) },
  }
}
