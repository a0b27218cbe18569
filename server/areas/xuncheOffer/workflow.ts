import { fail, ok, paged, type Area } from '../../calls'
import { Fields } from '../../fields'
import { HOUR } from '../../sample'
import { placeAt, sourcesOf } from '../resource/sources'
import { departmentOf } from '../subAccount/departments'
import { registerTransferable } from '../subAccount/transfers'
import { contactsOf, wantedCarRow } from '../xunche/lists'
import { acceptsQuotes, wantedCarWith } from '../xunche/wantedCars'
import { wantedCarField, wantedCarIn } from '../xunche/workflow'
import { acceptQuote, quote, quotesOf, stateOf, type Quote } from './quotes'

const locationsIn = (body: Fields) =>
  body.list('location').map((sent) => {
    const place = new Fields(sent)
    return { big_area_id: place.number('big_area_id'), province_id: place.number('province_id') }
  })

export const calls: Area = (app, world) => {
  registerTransferable(world, { rows: () => quotesOf(world), owner: 'sub_account_id' })

  app.get('xuncheOffer', ({ account, query }) => {
    const wanted = query.number('status')
    const found = quotesOf(world)
      .filter((one) => one.shop_id === account.shop_id && stateOf(world, one) === wanted)
      .reverse()
    const { data, total } = paged(found, query)
    const row = (one: Quote) => {
      const wantedCar = wantedCarWith(world, one.xunche_id)
      const quoter = world.account(one.sub_account_id)
      return {
        ...one,
        status: stateOf(world, one),
        subAccount: quoter && { name: quoter.name, department: departmentOf(world, quoter) },
        xunche: wantedCar && { ...wantedCarRow(world, wantedCar), subAccount: contactsOf(world, wantedCar).subAccount },
      }
    }
    return ok({ data: data.map(row), total })
  })

  app.post('xuncheOffer', ({ account, query, body }) => {
    const wantedCar = wantedCarWith(world, query.number('id') || body.number('xunche_id'))
    if (!wantedCar) return fail('该寻车信息不存在')
    if (world.store(account.shop_id)?.is_resource !== 1) return fail('只有车源方可以报价')
    if (wantedCar.shop_id === account.shop_id) return fail('不能给自己的寻车报价')
    if (!acceptsQuotes(world, wantedCar)) return fail('该寻车已结束')
    const offer_price = body.number('offer_price')
    if (offer_price <= 0) return fail('请输入报价')
    const { id } = quote(
      world,
      wantedCar,
      { shop_id: account.shop_id, sub_account_id: account.id },
      {
        offer_price,
        freight: body.text('freight'),
        remark: body.text('remark'),
        resource_status: body.number('resource_status', 1),
        offer_valid: body.number('offer_valid', 168),
        suozaidi_addr: body.text('suozaidi_addr'),
        location: locationsIn(body),
      },
    )
    return ok({ id }, '报价成功')
  })

  app.post('xuncheOffer/expire', ({ account, body }) => {
    const offer = quotesOf(world).find(({ id, shop_id }) => id === body.number('id') && shop_id === account.shop_id)
    if (!offer || stateOf(world, offer) !== 0) return fail('该报价已失效')
    offer.status = -1
    return ok()
  })

  /** Publishes the quoted car as an offer. */
  app.post('xuncheOffer/syncResouce', ({ account, body }) => {
    const offer = quotesOf(world).find(({ id }) => id === body.number('xuncheOfferID'))
    const wantedCar = offer && wantedCarWith(world, offer.xunche_id)
    if (!wantedCar || offer.shop_id !== account.shop_id) return fail('该报价不存在')
    const now = world.now()
    sourcesOf(world).unshift({
      id: world.newId(),
      pinpai_id: wantedCar.pinpai_id,
      chexi_id: wantedCar.chexi_id,
      carxing_id: wantedCar.carxing_id,
      carxing: wantedCar.carxing,
      carxing_price: wantedCar.price,
      purchase_price: offer.offer_price,
      discount: offer.offer_price - wantedCar.price,
      color_name: wantedCar.waiguan,
      interior_color_name: wantedCar.neishi,
      stock: 1,
      remark: offer.remark,
      is_preferential: 0,
      is_recommend: 0,
      status: 1,
      releasetime: now,
      createtime: now,
      overtime: now + offer.offer_valid * HOUR,
      resourceLocation: offer.location.map(placeAt),
      salesLocation: [],
      insurance: 1,
      procedure_type: 2,
      resource_status: offer.resource_status,
      is_sync: 0,
      shop_id: offer.shop_id,
      sub_account_id: offer.sub_account_id,
    })
    return ok()
  })

  world.simulatedEvents.push(
    {
      name: 'quoteWantedCar',
      label: '车源方给寻车报价',
      fields: [
        wantedCarField,
        { name: 'account', label: '报价账号', choices: 'accounts' },
        { name: 'price', label: '报价（元，留空为指导价）' },
        { name: 'remark', label: '备注' },
      ],
      run(input) {
        const wantedCar = wantedCarIn(world, input)
        const { id, shop_id } = world.requireAccount(input.text('account'))
        quote(
          world,
          wantedCar,
          { shop_id, sub_account_id: id },
          { offer_price: input.number('price', wantedCar.price), remark: input.text('remark') },
        )
      },
    },
    {
      name: 'takeQuote',
      label: '寻车方接受最新报价',
      fields: [wantedCarField],
      run(input) {
        const wantedCar = wantedCarIn(world, input)
        const last = quotesOf(world).findLast((one) => one.xunche_id === wantedCar.id && stateOf(world, one) === 0)
        if (!last) throw new Error('这条寻车没有有效报价')
        acceptQuote(world, last)
      },
    },
  )
}
