import { rights } from '../src/model/rights'
import { hire } from './colleagues'
import { hashPassword } from './password'
import { BOSS, MANAGER, SALESPERSON, usualRights } from './positions'
import type { Account, Identity, Review, Store } from './records'
import { DAY } from './sample'
import type { World } from './world'

/** Phone numbers for signing in. */
export const phoneOf = {
  boss: '13800000026',
  /** Both work for `boss`. */
  manager: '13800000027',
  salesperson: '13800000028',
  /** The boss of a store that sells to dealers, and an employee. */
  provider: '13800000036',
  providerStaff: '13800000037',
  /** Bosses of two other stores. */
  dealer: '13800000051',
  otherDealer: '13800000052',
  /** Both want to join a store. */
  applicant: '13800000046',
  otherApplicant: '13800000047',
}
export const SAMPLE_PASSWORD = 'car123456'

/** Creates the sample stores and accounts. */
export function people(world: World) {
  const secret = hashPassword(SAMPLE_PASSWORD)

  const store = (name: string, address: [string, string, string, string], more: Partial<Store> = {}): Store => {
    const [addr_province, addr_city, addr_area, addr_detail] = address
    const created = { ...newStore(world, name), addr_province, addr_city, addr_area, addr_detail, ...more }
    world.stores.push(created)
    return created
  }

  const person = (phone: string, name: string, shop: Store | null, more: Partial<Account> = {}): Account => {
    const auth_ids = usualRights(more.position_id ?? 0)
    const created = { ...newAccount(world, phone), name, secret, shop_id: shop?.id ?? 0, auth_ids, ...more }
    if (shop && created.position_id === BOSS) {
      Object.assign(shop, { manager_id: created.id, phone })
    }
    world.accounts.push(created)
    return created
  }

  const checked = { renzheng_status: 1, authentication_type: 3, createtime: world.now() - 640 * DAY } as const

  const hean = store('禾岸汽车销售中心', ['浙江省', '杭州市', '拱墅区', '临江路 86 号'], {
    ...checked,
    ...papers('杭州禾岸汽车销售有限公司', '91330105MA2H0A26X1', '浙江省杭州市拱墅区临江路 86 号'),
    shop_type: 1,
    shop_nature: 'jointly',
    lianying: 1,
    main_business: '澄途、禾越、北岭新车，二手车置换',
    jieshao_str: '开店九年，展厅常备现车三十余台。看车、试驾、上牌一站办完。',
    shopcoin: 36800,
    balance: 12860.5,
    shopstar: 4.8,
    comments_people_count: 126,
    guarantee_order_count: 58,
    gongzhang_name: '杭州禾岸汽车销售有限公司',
    gongzhang_number: '6222001202604518',
    gongzhang_bank_name: '杭州拱墅支行',
    createtime: world.now() - 1280 * DAY,
  })
  person(phoneOf.boss, '林晓禾', hean, {
    position_id: BOSS,
    info: identity('330105198806120026', 1),
    month_trust_score: 92,
    month_ability_score: 86,
  })
  person(phoneOf.manager, '陈一诺', hean, {
    head_image: face('chen'),
    position_id: MANAGER,
    department_id: 1,
    department_ids: [1, 2],
  })
  person(phoneOf.salesperson, '苏小棠', hean, {
    head_image: face('staff-1'),
    position_id: SALESPERSON,
    department_id: 1,
    secret: '',
  })

  const beigang = store('北港汽车资源中心', ['上海市', '上海市', '浦东新区', '港口大道 1200 号'], {
    ...checked,
    ...papers('上海北港汽车贸易有限公司', '91310115MA1K0B36X2', '上海市浦东新区港口大道 1200 号'),
    is_resource: 1,
    shop_type: 0,
    main_business: '北岭、朗汀、南屿整车批发',
    jieshao_str: '港区自有仓库，常备现车百余台。手续当天交接，长三角三天内送到店。',
    shopcoin: 4200,
    balance: 86400,
    shopstar: 4.6,
    comments_people_count: 74,
    guarantee_order_count: 203,
  })
  person(phoneOf.provider, '许望舟', beigang, {
    head_image: face('sea'),
    position_id: BOSS,
    info: identity('310115198503110036', 1),
  })
  person(phoneOf.providerStaff, '沈青禾', beigang, {
    head_image: face('staff-2'),
    position_id: SALESPERSON,
    department_id: 7,
    auth_ids: [rights.passOrders],
  })

  const qingshi = store('青石桥车行', ['浙江省', '杭州市', '滨江区', '临江路 18 号'], {
    ...checked,
    ...papers('杭州青石桥汽车服务有限公司', '91330108MA2H0Q51X3', '浙江省杭州市滨江区临江路 18 号'),
    shop_type: 2,
    main_business: '精品二手车',
    shop_head_image: face('shop'),
    shopcoin: 15600,
    balance: 5300,
    shopstar: 4.7,
    comments_people_count: 88,
  })
  person(phoneOf.dealer, '吴小满', qingshi, {
    head_image: face('hill'),
    position_id: BOSS,
    info: identity('330108199105200051', 1),
  })

  const nanqiao = store('南桥汽贸', ['江苏省', '苏州市', '吴中区', '南桥路 7 号'], {
    ...checked,
    ...papers('苏州南桥汽车贸易有限公司', '91320506MA1N0N52X4', '江苏省苏州市吴中区南桥路 7 号'),
    shop_type: 1,
  })
  person(phoneOf.otherDealer, '方立秋', nanqiao, {
    head_image: face('song'),
    position_id: BOSS,
    info: identity('320506198909090052', 1),
  })

  const yunshan = store('云杉汽车', ['安徽省', '合肥市', '蜀山区', '云杉路 33 号'], {
    ...papers('合肥云杉汽车销售有限公司', '91340104MA2T0Y41X5', '安徽省合肥市蜀山区云杉路 33 号'),
    renzheng_status: 1,
    shop_type: 1,
  })
  person('13800000041', '郑可', yunshan, {
    position_id: BOSS,
    info: identity('340104199207150041', 2, '身份证国徽面反光，看不清有效期'),
  })

  const chenxi = store('晨溪汽贸', ['浙江省', '嘉兴市', '南湖区', '晨溪街 9 号'], {
    ...papers('嘉兴晨溪汽贸有限公司', '91330402MA2C0C42X6', '浙江省嘉兴市南湖区晨溪街 9 号'),
    renzheng_status: 0,
    shop_type: 1,
  })
  person('13800000042', '何知夏', chenxi, { position_id: BOSS, info: identity('330402199404040042', 0) })

  const linjiang = store('临江二手车行', ['浙江省', '宁波市', '江北区', '临江东路 210 号'], { shop_type: 2 })
  person('13800000043', '罗嘉树', linjiang, { position_id: BOSS })

  const wanghu = store('望湖汽车生活馆', ['江苏省', '无锡市', '滨湖区', '望湖路 5 号'], { shop_type: 1 })
  person('13800000044', '唐书言', wanghu, {
    position_id: BOSS,
    info: { ...noPapers },
  })

  person('13800000045', '', null, { secret: '' })
  person(phoneOf.applicant, '顾南星', null, { head_image: face('staff-20') })
  person(phoneOf.otherApplicant, '江远', null, { head_image: face('staff-21') })

  const listed = (phone: string, shop_type: number) => ({ ...checked, phone, shop_type })
  store('禾岸汽车南湖店', ['浙江省', '嘉兴市', '南湖区', '中环路 300 号'], listed('13800000053', 1))
  store('海棠路汽车城', ['浙江省', '绍兴市', '越城区', '海棠路 66 号'], listed('13800000054', 1))
  store('松间二手车市场', ['安徽省', '芜湖市', '镜湖区', '松间路 12 号'], listed('13800000055', 2))
  store('远帆汽车资源', ['广东省', '广州市', '南沙区', '远帆路 28 号'], { ...listed('13800000056', 0), is_resource: 1 })

  hire(hean, person)
}

export const newAccount = (world: World, phone: string): Account => ({
  id: world.newId(),
  phone,
  secret: '',
  name: '',
  head_image: '',
  shop_id: 0,
  position_id: 0,
  department_id: 0,
  info: null,
  auth_ids: [],
  department_ids: [],
  month_trust_score: 0,
  month_ability_score: 0,
  scoreTip: null,
  create_time: world.now(),
})

export const newStore = (world: World, name: string): Store => ({
  id: world.newId(),
  name,
  phone: '',
  is_resource: 0,
  shop_type: 0,
  shop_nature: '',
  lianying: 0,
  main_business: '',
  manager_id: 0,
  addr_province: '',
  addr_city: '',
  addr_area: '',
  addr_detail: '',
  jieshao_str: '',
  shop_head_image: '',
  collect_zhenmen_image: '',
  collect_jiewai_image: '',
  collect_qiantai_image: '',
  collect_zhanche_images: '',
  collect_qiatan_image: '',
  collect_yuangong_image: '',
  renzheng_status: -1,
  renzheng_bohui_reason: '',
  cp_fullname: '',
  cp_shehui_number: '',
  cp_zhuce_addr: '',
  cp_zhizhao_image: '',
  cp_menmian_image: '',
  authentication_type: 0,
  shopcoin: 0,
  balance: 0,
  shopstar: 5,
  comments_people_count: 0,
  guarantee_order_count: 0,
  gongzhang_name: '',
  gongzhang_number: '',
  gongzhang_bank_name: '',
  alipay: null,
  createtime: world.now(),
})

const face = (name: string) => `/static/sample/faces/${name}.png`

/** For a boss who hasn't submitted identity papers yet. Without a record, the app would open the form immediately. */
export const noPapers: Identity = {
  op_idcard_number: '',
  op_idcard_zheng_image: '',
  op_idcard_fan_image: '',
  op_idcard_status: -1,
  op_idcard_bohui_reason: '',
}

const identity = (number: string, status: Review, reason = ''): Identity => ({
  op_idcard_number: number,
  op_idcard_zheng_image: '/static/common/bg_zheng.png',
  op_idcard_fan_image: '/static/common/bg_gh.png',
  op_idcard_status: status,
  op_idcard_bohui_reason: reason,
})

const papers = (cp_fullname: string, cp_shehui_number: string, cp_zhuce_addr: string) => ({
  cp_fullname,
  cp_shehui_number,
  cp_zhuce_addr,
})
