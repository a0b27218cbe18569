import { ok, type Area } from '../calls'
import type { Advert } from '../records'

const WEB_PAGE = 1
const APP_PAGE = 2

const advert = (picture: string, name: string, link: string, link_type: Advert['link_type'] = APP_PAGE): Advert => ({
  img_path: `/static/sample/ads/${picture}.png`,
  name,
  link,
  link_type,
})

const spring = (picture: string) => advert(picture, '春季现车专场', '/pages/usedcar/specialResource/specialResource')
const shipping = (picture: string) => advert(picture, '跨省发车有专线', '/pages/client/wuliu/wuliu')

const sampleAdverts = (): Record<string, Advert[]> => ({
  lunbotu_shop_cheyuan: [
    spring('home-spring'),
    shipping('home-shipping'),
    advert('home-exchange', '以旧换新季', '/pages/usedcar/usedcarList/usedcarList'),
  ],
  user_center_advertising: [
    advert('mine-joint', '加入门店联营', '/pages/marketing/synchronization/synchronization'),
    shipping('mine-shipping'),
  ],
  lunbotu_shop_shengyiquan: [advert('circle-exchange', '以旧换新季', '/uploads/documents/rules.html', WEB_PAGE)],
  newCarAd: [spring('full-spring')],
  full_screen_ad: [spring('full-spring')],
})

export const calls: Area = (app, world) => {
  Object.assign(world.adverts, sampleAdverts())

  app.get('carousel', ({ query }) => ok(world.adverts[query.text('name')] ?? []))
}
