import { advanceWayOf, picturesOf, proofKinds, type ReceiveOrder, type ReceiveOrderForm } from '@/model/receiveOrder'
import { waitingPhotos } from '@/runtime/device'
import { priceFormat } from '@/utils/system/price'
import { dayText } from '@/utils/times'

/** Returns the values of the form for an order. Newly selected pictures are kept beside the stored ones. */
export function formOf(order: ReceiveOrder, form: ReceiveOrderForm): Partial<ReceiveOrderForm> {
  const { pinpai_id, pinpai_name, chexi_id, chexi_name, carxing_id, carxing_name } = order
  const stored = picturesOf(order)
  const side = (name: 'idcard_front' | 'idcard_reverse') =>
    stored[name] || (waitingPhotos.isKept(form[name]) ? form[name] : '')
  const proofs = proofKinds.map((kind) => [kind, [...stored[kind], ...form[kind].filter(waitingPhotos.isKept)]])
  const known = { id: carxing_id, pinpai_id, chexi_id, fullname: carxing_name, price: order.carxing_guide_price }
  const typed = { pinpai_id, pinpai_name, chexi_id, chexi_name, model_name: carxing_name }

  return {
    newDateCn: dayText(order.receive_time),
    dateStmp: order.receive_time,
    customer_name: order.customer_name,
    ...(carxing_id
      ? { is_custom_car_model: 0, chexingInfo: known }
      : { is_custom_car_model: 1, inputModelInfo: typed }),
    carxing_appearance: order.carxing_appearance,
    carxing_interior: order.carxing_interior,
    price: order.carxing_guide_price,
    seats_num: order.carxing_seats_num,
    displacement: order.carxing_displacement,
    isPadFunded: order.is_advance === 1,
    dzCurrent: advanceWayOf(order),
    isLoans: order.is_loan === 1,
    isManufacturersJr: order.is_manufacturer_finance === 1,
    loan_approved_quota: `${priceFormat(order.loan_approved_quota)}`,
    invoice_price: `${priceFormat(order.invoice_price)}`,
    idcard_front: side('idcard_front'),
    idcard_reverse: side('idcard_reverse'),
    ...Object.fromEntries(proofs),
  }
}
