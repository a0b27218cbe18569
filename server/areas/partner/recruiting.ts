import { ok, type Area } from '../../calls'
import { codePicture } from '../../codes'
import { partnerPosters } from '../../materials'
import { countEvents } from '../shop/tracking'

/** Event ids that the app reports for sharing a poster in a chat and in the moments. */
const SHARED = ['60001', '60002']

const texts = [
  '身边有朋友要买车吗？介绍给我，成交就有现金谢礼，到账快，不用您跑一趟。',
  '不用囤货，不用坐班，动动手指转发就能赚。扫码成为我们门店的合伙人，有问题随时问我。',
  '我在店里专门照顾合伙人的客户：价格透明、手续代办、提车有礼，您介绍得放心，朋友买得省心。',
  '介绍越多，等级越高，每一单的谢礼也越多。现在加入，第一单另外有惊喜。',
]

export const calls: Area = (app, world) => {
  app.get('partner/posterList', () =>
    ok({
      data: partnerPosters.map(({ file, title }, index) => ({
        id: 6001 + index,
        url: `/static/sample/posters/${file}`,
        title,
        click_statis: 86 + index * 57,
        share_statis: 9 + index * 13 + countEvents(world, SHARED, 'id', 6001 + index),
      })),
      total: partnerPosters.length,
    }),
  )

  app.get('partner/copywritingList', () =>
    ok({ data: texts.map((content, index) => ({ id: 6101 + index, content })), total: texts.length }),
  )

  app.get('partner/sharePostQrcode', ({ account: { id, shop_id } }) =>
    ok({
      qrcode_path: codePicture(
        world,
        `partner-${id}`,
        `mvrshopapp://open?type=partner&shopID=${shop_id}&subAccountID=${id}`,
      ),
    }),
  )
}
