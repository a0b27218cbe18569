import { phoneOf } from '../../people'
import { defineState } from '../../state'
import type { World } from '../../world'

/** A prepared text for talking to customers. */
export interface Script {
  id: number
  group_id: number
  title: string
  brief: string
  content: string
}

/** By `type`: 1 the platform's, 2 a store's, 3 an account's own. */
export interface ScriptGroup {
  id: number
  type: 1 | 2 | 3
  /** Id of the store or account; 0 for the platform. */
  owner: number
  name: string
}

type Sample = Record<string, [title: string, brief: string, content: string][]>

const platform: Sample = {
  首次联系: [
    [
      '线上咨询后的第一通电话',
      '自我介绍，确认需求，约定到店',
      '您好，我是店里的销售顾问。看到您在线上咨询了我们的车，想先了解一下您主要是家用还是上下班代步？这周末店里有现车，方便的话我给您留一台试驾车。',
    ],
    [
      '未接通后的短信',
      '说明来意，留下联系方式',
      '您好，刚才给您打电话没有接通。您咨询的车型目前有现车，具体配置和报价我整理好了，您方便时回复我即可。',
    ],
  ],
  报价跟进: [
    [
      '客户说要再考虑',
      '问清顾虑，给出下一步',
      '完全理解，买车是件大事。您主要是在比较价格，还是配置上还有顾虑？我把两个方案的差别列给您，您和家人商量时也清楚些。',
    ],
    [
      '客户觉得价格高',
      '拆解落地价，突出权益',
      '这个价格里已经包含购置税和第一年保险。我们还送两次基础保养，折算下来和您看到的另一家差别不大，交车时间还能提前一周。',
    ],
  ],
  邀约到店: [
    [
      '周末试驾邀约',
      '给出两个时间让客户选',
      '这周六和周日我们都安排了试驾，上午人少一些。您看周六十点还是周日十点更方便？我提前把车准备好。',
    ],
  ],
}

const store: Sample = {
  置换客户: [
    [
      '旧车评估说明',
      '评估流程和所需资料',
      '您带上行驶证和登记证书，评估大约半小时。我们当场给出收购价，当天有效，差价可以直接抵扣新车款。',
    ],
  ],
  交车回访: [
    [
      '交车三天后',
      '询问用车感受，提醒首保',
      '您好，车开了几天还习惯吗？有不熟悉的功能随时问我。首次保养在五千公里或六个月，到时我提前提醒您。',
    ],
  ],
}

const own: Sample = {
  我的常用: [['加微信时的问候', '简短、不打扰', '您好，我是刚才和您通话的销售顾问，车型资料稍后发您，您先忙。']],
}

export const scriptsOf = defineState((world: World) => {
  const groups: ScriptGroup[] = []
  const scripts: Script[] = []
  const add = (type: ScriptGroup['type'], owner: number, sample: Sample) => {
    for (const [name, rows] of Object.entries(sample)) {
      const group = { id: groups.length + 1, type, owner, name }
      groups.push(group)
      for (const [title, brief, content] of rows)
        scripts.push({ id: scripts.length + 1, group_id: group.id, title, brief, content })
    }
  }
  const boss = world.requireAccount(phoneOf.boss)
  add(1, 0, platform)
  add(2, boss.shop_id, store)
  add(3, boss.id, own)
  return { groups, scripts }
})
