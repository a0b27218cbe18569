import {
  attachmentKinds,
  AWAITS_CONFIRMATION,
  AWAITS_STORE,
  FINISHED,
  REVIEWED_BY_HEADQUARTERS,
  VOIDED,
  type AttachmentKind,
} from '../../../src/model/receiveOrder'
import { rights } from '../../../src/model/rights'
import { ok, fail, type Envelope, type Area, type SignedCall } from '../../calls'
import type { Fields } from '../../fields'
import { notify } from '../../notify'
import { storeFile } from '../../uploads'
import { brands } from '../car/brands'
import { modelOf, series } from '../car/models'
import { pictureKind } from '../home/files'
import { registerTransferable } from '../subAccount/transfers'
import { applied, decision, headOrdersOf, tradeNumber, yuan, type HeadOrder } from './orders'

const texts = [
  'customer_name',
  'carxing_name',
  'carxing_appearance',
  'carxing_interior',
  'carxing_seats_num',
  'carxing_displacement',
] as const

/** Returns the form's data, or an error message. */
function readForm(body: Fields) {
  const error = body.missing({ customer_name: '请输入客户名称', invoice_price: '请输入要求发票价' })
  if (error) return error
  const model = modelOf(body.number('carxing_id'))
  if (body.text('carxing_id') && !model) return '车型不存在'
  const [pinpai_id, chexi_id] = [body.number('pinpai_id'), body.number('chexi_id')]
  return {
    ...body.textFields(texts),
    receive_time: body.number('receive_time'),
    pinpai_id,
    pinpai_name: brands.find(({ id }) => id === pinpai_id)?.name ?? '',
    chexi_id,
    chexi_name: series.find(({ id }) => id === chexi_id)?.name ?? '',
    carxing_id: model?.id ?? ('' as const),
    carxing_guide_price: yuan(body.number('carxing_guide_price')),
    is_advance: body.number('is_advance'),
    advance_type: body.text('advance_type'),
    is_loan: body.number('is_loan'),
    loan_approved_quota: yuan(body.number('loan_approved_quota')),
    is_manufacturer_finance: body.number('is_manufacturer_finance'),
    invoice_price: yuan(body.number('invoice_price')),
  }
}

export const calls: Area = (app, world) => {
  registerTransferable(world, { rows: () => headOrdersOf(world), owner: 'sub_account_id' })

  const orders = headOrdersOf(world)

  app.post('receiveOrder/create', ({ account, body }) => {
    if (!account.auth_ids.includes(rights.orderFromHeadquarters)) return fail('您当前无创建收单权限')
    const order = readForm(body)
    if (typeof order === 'string') return fail(order)
    const [id, now] = [world.newId(), world.now()]
    orders.unshift({
      id,
      out_trade_no: tradeNumber(now, id),
      status: REVIEWED_BY_HEADQUARTERS,
      shop_id: account.shop_id,
      sub_account_id: account.id,
      create_time: now,
      update_time: now,
      ...order,
      advance_amount: yuan(0),
      quotation_amount: yuan(0),
      freight: yuan(0),
      attachment: [],
      log: [decision(world), applied(world, now)],
    })
    return ok({ id }, '提交成功')
  })

  /** Wraps a change that only the author of an order can make, in the given states. */
  const changeHandler =
    (states: readonly number[], change: (order: HeadOrder, call: SignedCall) => Envelope | void) =>
    (call: SignedCall) => {
      const { account, body, query } = call
      const id = body.number('orderID') || query.number('orderID')
      const order = orders.find((one) => one.id === id && one.shop_id === account.shop_id)
      if (!order) return fail('该收单不存在')
      if (order.sub_account_id !== account.id) return fail('请联系发起人进行操作！')
      if (!states.includes(order.status)) return fail('收单状态已变化，请刷新后重试')
      const answer = change(order, call) ?? ok()
      order.update_time = world.now()
      return answer
    }

  app.post(
    'receiveOrder/edit',
    changeHandler([AWAITS_STORE], (order, { body }) => {
      const changed = readForm(body)
      if (typeof changed === 'string') return fail(changed)
      const log = [decision(world), applied(world, world.now()), ...order.log]
      Object.assign(order, changed, { status: REVIEWED_BY_HEADQUARTERS, log })
      return ok(null, '提交成功')
    }),
  )
  app.post(
    'receiveOrder/confirmOrder',
    changeHandler([AWAITS_CONFIRMATION], (order) => void (order.status = FINISHED)),
  )
  app.post(
    'receiveOrder/cancelOrder',
    changeHandler([AWAITS_CONFIRMATION, AWAITS_STORE], (order) => void (order.status = VOIDED)),
  )
  app.delete(
    'receiveOrder/delOrder',
    changeHandler([VOIDED], (order) => void orders.splice(orders.indexOf(order), 1)),
  )
  app.delete(
    'receiveOrder/delAttachment',
    changeHandler([AWAITS_STORE], (order, { query }) => {
      const place = order.attachment.findIndex(({ id }) => id === query.number('attachmentID'))
      if (place < 0) return fail('该照片不存在')
      order.attachment.splice(place, 1)
    }),
  )

  // The response is JSON sent as plain text, as for all uploads.
  const isKind = (type: string): type is AttachmentKind => type in attachmentKinds
  const attach = changeHandler(
    [REVIEWED_BY_HEADQUARTERS, AWAITS_CONFIRMATION, AWAITS_STORE],
    (order, { body, files: [file] }) => {
      const type = body.text('fileType')
      const kind = file && pictureKind(file.content)
      if (!file || !kind || !isKind(type)) return fail('仅支持图片文件')
      const [id, isCard] = [world.newId(), type.startsWith('idCard')]
      const file_path = storeFile(world, `receiveOrder/${id}.${kind}`, { type: `image/${kind}`, content: file.content })
      // Each side of an identity card has only one picture.
      const others = order.attachment.filter((one) => !isCard || one.type !== type)
      order.attachment = [...others, { id, type, file_path }]
      return ok({ url: file_path }, '上传成功')
    },
  )
  app.post('receiveOrder/upload', (call) => JSON.stringify(attach(call)))

  world.simulatedEvents.push({
    name: 'answerReceiveOrder',
    label: '总部处理收单',
    fields: [
      { name: 'id', label: '收单（留空为最新一条审核中）' },
      { name: 'verdict', label: '结果', choices: { quote: '通过并报价', refuse: '驳回' } },
      { name: 'quotation_amount', label: '裸车价' },
      { name: 'freight', label: '运费' },
      { name: 'advance_amount', label: '垫资批复额度' },
      { name: 'reason', label: '驳回原因' },
    ],
    run(input) {
      const isInReview = (order: HeadOrder) => order.status === REVIEWED_BY_HEADQUARTERS
      const order = orders.find((one) => (input.text('id') ? one.id === input.number('id') : isInReview(one)))
      if (!order || !isInReview(order)) throw new Error('没有审核中的收单')
      const isRefused = input.choice('verdict', ['quote', 'refuse']) === 'refuse'
      const amount = (name: string) => yuan(isRefused ? 0 : input.number(name))
      Object.assign(order, {
        status: isRefused ? AWAITS_STORE : AWAITS_CONFIRMATION,
        quotation_amount: amount('quotation_amount'),
        freight: amount('freight'),
        advance_amount: amount('advance_amount'),
        update_time: world.now(),
      })
      Object.assign(order.log[0] ?? {}, {
        state: 2,
        action_name: isRefused ? 'Reject' : 'Submit',
        approval: isRefused ? 0 : 1,
        item_comment: input.text('reason'),
        finish_time: world.now(),
      })
      const message = isRefused
        ? `总部驳回了您的收单：${input.text('reason')}`
        : `总部已通过您的收单：${order.carxing_name}`
      notify(world, order, message, `/pages/shop/collectSingleEdit/collectSingleEdit?id=${order.id}`)
    },
  })
}
