import { fail, ok, paged, type Area } from '../../calls'
import { modelOf, type Model } from '../car/models'
import { displacementOf, seatsOf } from '../car/parameters'
import { sourcesOnSale } from '../resource/sources'
import { ownerInfo } from '../shop/owners'

const TAX = 0.1
const VALUE_ADDED = 1.13
const LUXURY = 1_300_000

const remarks = {
  suggestedOffer: '建议报价=包牌成本总价+车源差价+商业保险返点，可按门店情况调整。',
  expectProfit: '预计利润为车源差价，不含商业保险和金融返点。',
  downPayment: '首付总额=首付+必要花费+商业保险+运费。',
  loan: '贷款总额=裸车价-首付，以银行审批为准。',
  purchaseTax: '购置税=裸车价÷1.13×10%，新能源车按当年政策减免。',
  vehicleTax: '车船使用税按排量分档，每年缴纳一次。',
  licensingFee: '上牌费为代办上牌的服务费和工本费。',
  compulsoryInsurance: '交强险为国家规定必须投保的险种，按座位数定价。',
  liabilityInsurance: '赔付事故中第三方的人身和财产损失。',
  damageInsurance: '赔付本车因事故、自然灾害受到的损失。',
  scratchInsurance: '赔付车身无明显碰撞痕迹的划痕损失。',
  holidayDoublingInsurance: '法定节假日期间，第三方责任险额度翻倍。',
  onboardPersonnelInsurance: '赔付事故中本车司机的人身伤亡。',
  onboardPassengersInsurance: '赔付事故中本车乘客的人身伤亡。',
}

const lists = {
  insurance_amount_list: { '100万': 1280, '150万': 1460, '200万': 1620, '300万': 1850 },
  scratch_insurance: { '2000元': 400, '5000元': 570, '1万元': 760, '2万元': 1140 },
  onboard_personnel_insurance: { '1万元': 41, '2万元': 60, '5万元': 102 },
  onboard_passengers_insurance: { '1万元': 104, '2万元': 120, '5万元': 216 },
  annual_rate: { 1: 0.039, 2: 0.042, 3: 0.045, 4: 0.048, 5: 0.05 },
}

const cents = (yuan: number) => Math.round(yuan * 100) / 100
const isElectric = ({ series }: Model) => series.drive === 'electric'

export const calls: Area = (app, world) => {
  app.post('index/costCalculator', ({ body }) => {
    const source = sourcesOnSale(world).find(({ id }) => id === body.number('resource_id'))
    const model = modelOf(body.number('carxing_id') || (source?.carxing_id ?? 0))
    const nake_price = body.number('nake_price') || source?.purchase_price || model?.price || 0
    if (nake_price <= 0) return fail('请输入裸车价')
    const taxed = body.number('has_purchase_tax', 1) !== 0 && !(model && isElectric(model))
    return ok({
      car_info: {
        id: model?.id ?? 0,
        fullname: model?.fullname ?? '',
        seats_num: model ? seatsOf(model) : '',
        displacement: model ? displacementOf(model) : '',
        price: model?.price ?? 0,
        cut_price: model ? model.price - nake_price : 0,
        has_purchase_tax: taxed ? 1 : 0,
        nake_price,
        pinpai_id: model?.brand.id ?? 0,
        chexi_id: model?.chexi_id ?? 0,
      },
      price_info: {
        ...lists,
        purchase_tax: taxed ? cents((nake_price / VALUE_ADDED) * TAX) : 0,
        compulsory_insurance: model && seatsOf(model) > 6 ? 1100 : 950,
        vehicle_tax: 420,
        licensing_fee: 500,
        luxury_car_tax: nake_price > LUXURY ? cents((nake_price / VALUE_ADDED) * TAX) : 0,
        liability_insurance: lists.insurance_amount_list['300万'],
        damage_insurance: Math.round(nake_price * 0.0164),
        holiday_doubling_insurance: 95,
        freight: 1200,
        car_profit: Math.round(nake_price / 10000) * 100,
        insurance_rebate: 0.2,
        finance_rebate: 0.00005,
        big_area: body.text('area') ? '华东区' : '',
      },
    })
  })

  app.get('index/calculator_resourcev2', ({ query }) => {
    const id = query.number('carxing_id')
    const found = sourcesOnSale(world).filter(({ carxing_id }) => carxing_id === id)
    const { data, total } = paged(found, query)
    return ok({
      data: data.map((source, index) => ({ ...source, ...ownerInfo(world, source), freight: 800 + (index % 4) * 400 })),
      total,
    })
  })

  app.get('index/calcRemark', () => ok(remarks))
}
