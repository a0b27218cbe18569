import { ok, paged, refuse, type Area } from '../../calls'
import { Fields } from '../../fields'
import { HOUR } from '../../sample'
import { placeAt, sourcesOf } from '../resource/sources'
import { departmentOf } from '../subAccount/departments'
import { handsOver } from '../subAccount/holdings'
import { findCarWith, isWanted } from '../xunche/findCars'
import { wishField, wishIn } from '../xunche/life'
import { contactsOf, findCarRow } from '../xunche/lists'
import { quote, quotesOf, stateOf, takeQuote, type Quote } from './quotes'

const locationsIn = (body: Fields) =>
  body.list('location').map((sent) => {
    const place = new Fields(sent)
    return { big_area_id: place.number('big_area_id'), province_id: place.number('province_id') }
  })

export const calls: Area = (app, world) => {
  handsOver(world, { rows: () => quotesOf(world), owner: 'sub_account_id' })

  app.get('xuncheOffer', ({ account, query }) => {
    const wanted = query.number('status')
    const found = quotesOf(world)
      .filter((one) => one.shop_id === account.shop_id && stateOf(world, one) === wanted)
      .reverse()
    const { data, total } = paged(found, query)
    const row = (one: Quote) => {
      const wish = findCarWith(world, one.xunche_id)
      const quoter = world.account(one.sub_account_id)
      return {
        ...one,
        status: stateOf(world, one),
        subAccount: quoter && { name: quoter.name, department: departmentOf(world, quoter) },
        xunche: wish && { ...findCarRow(world, wish), subAccount: contactsOf(world, wish).subAccount },
      }
    }
    return ok({ data: data.map(row), total })
  })

  app.post('xuncheOffer', ({ account, query, body }) => {
    const wish = findCarWith(world, query.number('id') || body.number('xunche_id'))
    if (!wish) return refuse('该寻车信息不存在')
    if (world.store(account.shop_id)?.is_resource !== 1) return refuse('只有车源方可以报价')
    if (wish.shop_id === account.shop_id) return refuse('不能给自己的寻车报价')
    if (!isWanted(world, wish)) return refuse('该寻车已结束')
    const offer_price = body.number('offer_price')
    if (offer_price <= 0) return refuse('请输入报价')
    const { id } = quote(
      world,
      wish,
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
    const own = quotesOf(world).find(({ id, shop_id }) => id === body.number('id') && shop_id === account.shop_id)
    if (!own || stateOf(world, own) !== 0) return refuse('该报价已失效')
    own.status = -1
    return ok()
  })

  /** Publishes the quoted car as an offer. */
  app.post('xuncheOffer/syncResouce', ({ account, body }) => {
    const made = quotesOf(world).find(({ id }) => id === body.number('xuncheOfferID'))
    const wish = made && findCarWith(world, made.xunche_id)
    if (!wish || made.shop_id !== account.shop_id) return refuse('该报价不存在')
    const now = world.now()
    sourcesOf(world).unshift({
      id: world.newId(),
      pinpai_id: wish.pinpai_id,
      chexi_id: wish.chexi_id,
      carxing_id: wish.carxing_id,
      carxing: wish.carxing,
      carxing_price: wish.price,
      purchase_price: made.offer_price,
      discount: made.offer_price - wish.price,
      color_name: wish.waiguan,
      interior_color_name: wish.neishi,
      stock: 1,
      remark: made.remark,
      is_preferential: 0,
      is_recommend: 0,
      status: 1,
      releasetime: now,
      createtime: now,
      overtime: now + made.offer_valid * HOUR,
      resourceLocation: made.location.map(placeAt),
      salesLocation: [],
      insurance: 1,
      procedure_type: 2,
      resource_status: made.resource_status,
      is_sync: 0,
      shop_id: made.shop_id,
      sub_account_id: made.sub_account_id,
    })
    return ok()
  })

  world.outside.push(
    {
      name: 'quoteFindCar',
      label: '车源方给寻车报价',
      fields: [
        wishField,
        { name: 'account', label: '报价账号', choices: 'accounts' },
        { name: 'price', label: '报价（元，留空为指导价）' },
        { name: 'remark', label: '备注' },
      ],
      run(input) {
        const wish = wishIn(world, input)
        const { id, shop_id } = world.known(input.text('account'))
        quote(
          world,
          wish,
          { shop_id, sub_account_id: id },
          { offer_price: input.number('price', wish.price), remark: input.text('remark') },
        )
      },
    },
    {
      name: 'takeQuote',
      label: '寻车方接受最新报价',
      fields: [wishField],
      run(input) {
        const wish = wishIn(world, input)
        const last = quotesOf(world).findLast((one) => one.xunche_id === wish.id && stateOf(world, one) === 0)
        if (!last) throw new Error('这条寻车没有有效报价')
        takeQuote(world, last)
      },
    },
  )
}
