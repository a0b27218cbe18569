import { rights } from '../../../src/model/rights'
import { FIRST_PRIVATE_CAR } from '../ershouche'

export interface Tool {
  title: string
  icon: string
  /** Path without `/pages/` and without the repetition of the last segment. */
  page: string
  /** Page parameters. */
  query?: string
  /** Type of the unread mark: a count of pending work, or a dot for something new. */
  mark?: 'sum' | 'sign'
  right?: number
}

/** A right that employees never have. */
const BOSS_ONLY = 1

/** Tools by group and key. */
export const toolGroups: Record<string, Record<string, Tool>> = {
  客户经营: {
    clue: { title: '线索管理', icon: 'crosshair-simple', page: 'management/clue', mark: 'sum' },
    customer: { title: '客户管理', icon: 'users', page: 'management/customer', mark: 'sum' },
    order: { title: '订单管理', icon: 'receipt', page: 'management/order' },
    agent: { title: '合伙人', icon: 'handshake', page: 'marketing/agentList', mark: 'sign' },
    groupMessage: { title: '消息助手', icon: 'chats-circle', page: 'management/messageHelper' },
    verbalTrick: { title: '销售话术', icon: 'quotes', page: 'shop/verbalTrick' },
    customerCircle: { title: '客户圈', icon: 'users-three', page: 'marketing/mineCustomerCircle', mark: 'sign' },
    card: { title: '我的名片', icon: 'identification-card', page: 'shop/codeCard' },
  },
  门店营销: {
    activity: { title: '门店活动', icon: 'megaphone', page: 'marketing/storeActivity' },
    poster: { title: '海报素材', icon: 'image', page: 'marketing/poster' },
    recommend: { title: '推荐车型', icon: 'car-profile', page: 'marketing/modelsRecommend' },
    coupon: { title: '红包卡券', icon: 'ticket', page: 'mine/coupon' },
    fodder: { title: '群发素材', icon: 'folder-open', page: 'management/fodderManagement' },
    cardData: { title: '名片数据', icon: 'chart-pie-slice', page: 'shop/cardData' },
    businessCircle: { title: '同行圈', icon: 'newspaper', page: 'marketing/moment' },
    ownPosts: { title: '我的同行圈', icon: 'note-pencil', page: 'marketing/mineMoment' },
    officialAccount: { title: '公众号', icon: 'qr-code', page: 'shop/gzhCode' },
  },
  车源交易: {
    source: { title: '最新车源', icon: 'warehouse', page: 'client/sourceList' },
    special: { title: '特价车源', icon: 'seal-percent', page: 'usedcar/specialResource' },
    usedCar: { title: '二手车源', icon: 'steering-wheel', page: 'usedcar/usedcarList' },
    privateCar: {
      title: '个人卖车',
      icon: 'hand-coins',
      page: 'client/usedCarDetail',
      query: `id=${FIRST_PRIVATE_CAR}`,
    },
    findCar: { title: '最新寻车', icon: 'binoculars', page: 'client/xuncheList' },
    calculator: { title: '报价计算器', icon: 'calculator', page: 'common/computer' },
    quotation: { title: '报价记录', icon: 'file-text', page: 'usedcar/quotationRecord' },
    ownSource: { title: '我的车源', icon: 'tag', page: 'client/carZiyuan' },
    ownOffer: { title: '我的报价', icon: 'currency-cny', page: 'client/myBaojia' },
    guarantee: { title: '担保交易', icon: 'shield-check', page: 'client/buyCarOrder' },
    sale: { title: '车商订单', icon: 'list-checks', page: 'client/sellCarOrder' },
    lookAtCar: { title: '看车预约', icon: 'calendar-check', page: 'mine/bookLookcar', mark: 'sign' },
    headOffice: { title: '总部订车', icon: 'buildings', page: 'shop/collectSingle' },
    shipping: { title: '物流运输', icon: 'truck', page: 'client/wuliu' },
  },
  团队管理: {
    toDo: { title: '待办审批', icon: 'clipboard-text', page: 'usedcar/workBacklog', mark: 'sum' },
    performance: {
      title: '业绩报表',
      icon: 'chart-line-up',
      page: 'management/bordereaux',
      right: rights.manageReports,
    },
    behaviour: {
      title: '销售行为',
      icon: 'footprints',
      page: 'shop/sales-behavior-report',
      right: rights.manageReports,
    },
    task: { title: '团队任务', icon: 'target', page: 'management/teamTasks', right: rights.manageReports },
    staff: { title: '员工管理', icon: 'user-circle-gear', page: 'shop/staffManagement', right: rights.manageStaff },
    handOver: { title: '管理权转移', icon: 'user-plus', page: 'management/authorityTransfer', right: BOSS_ONLY },
  },
  门店服务: {
    store: { title: '门店资料', icon: 'storefront', page: 'shop/storeInfo' },
    wallet: { title: '门店钱包', icon: 'wallet', page: 'mine/coinRecord', right: BOSS_ONLY },
    school: { title: '车商学院', icon: 'graduation-cap', page: 'client/school' },
    franchise: { title: '加盟报备', icon: 'tree-structure', page: 'shop/peerInto' },
  },
}

export const tools = new Map(Object.values(toolGroups).flatMap((group) => Object.entries(group)))

export const locationOf = ({ page, query }: Tool) => `/pages/${page}/${page.split('/')[1]}` + (query ? `?${query}` : '')
export const pictureOf = ({ icon }: Tool) => `/static/sample/tools/${icon}.png`

/** Recently used tools of the sample boss, latest first. */
export const favourites = ['customer', 'order', 'calculator', 'toDo', 'performance']
