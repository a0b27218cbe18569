import { ok, type Area } from '../calls'
import { accountField } from '../outside'
import type { World } from '../world'

/** An account earned points that it will be told about. */
export function earnPoints(world: World, who: number | string, score: number) {
  world.known(who).scoreTip = { identity: 1, score }
}

export const calls: Area = (app, world) => {
  app.post('riskManagement/readTip', ({ account }) => {
    account.scoreTip = null
    return ok()
  })

  world.outside.push({
    name: 'earnPoints',
    label: '获得积分',
    fields: [accountField, { name: 'score', label: '积分' }],
    run: (input) => earnPoints(world, input.text('account'), input.number('score')),
  })
}
