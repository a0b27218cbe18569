// All pictures of the app by their URLs. To add one, add a row and run `npm run pictures`.
import { corner, disc, empty, fitted, line, mark, type Picture, slide, speaker, stamp, standIn, tile } from './kinds'
import { drawings } from './posters'
import { samples } from './samples'
import * as scene from './scenes'

const [chat, pay, bank] = ['#12A05C', 'var(--blue)', '#4A6178'] // colours of WeChat, Alipay and banks, without their logos
const [blue, grey, red, green, dark] = ['var(--blue)', 'var(--text-3)', 'var(--up)', 'var(--ok)', 'var(--text)']
const [warm, warmGround] = ['var(--price-ink)', 'var(--price-soft)']
const still = '#B8BDC4' // inactive arrow

/** Icons of the native title bar's buttons, by their code in the icon font. */
export const glyphs = {
  E61F: 'headset', // customer service
  E67E: 'trophy', // ranking
  E68E: 'chat-circle-dots', // chat with the manager
}

export const pictures: Record<string, Picture> = {
  '/static/logo.png': scene.logo(512, 1),
  '/static/pages/home/logo-small.png': scene.logo(40),

  // tab bar
  '/static/tabbar/message.png': line('chat-circle-dots'),
  '/static/tabbar/message-a.png': line('chat-circle-dots-fill', 24, blue),
  '/static/tabbar/workbench.png': line('squares-four'),
  '/static/tabbar/workbench-a.png': line('squares-four-fill', 24, blue),
  '/static/tabbar/homepage.png': line('car-profile'),
  '/static/tabbar/homepage-a.png': line('car-profile-fill', 24, blue),
  '/static/tabbar/mine.png': line('user-circle'),
  '/static/tabbar/mine-a.png': line('user-circle-fill', 24, blue),
  '/static/tabbar/min-button.png': scene.raisedPlus,

  // shortcuts on the phone's home screen
  '/static/RYX/Touch/a-computer.png': tile('calculator', 48),
  '/static/RYX/Touch/a-car-source.png': tile('car-profile', 48),
  '/static/RYX/Touch/a-find-car.png': tile('binoculars', 48),
  '/static/RYX/Touch/a-peer-circle.png': tile('identification-card', 48),

  // empty states and other shared pictures
  '/static/RYX/pages/Jnodata.png': empty('tray', 'question'),
  '/static/RYX/pages/Jnodata-search.png': empty('tray', 'magnifying-glass'),
  '/static/empty/activity.png': empty('megaphone', 'question'),
  '/static/empty/car.png': empty('car-profile', 'magnifying-glass'),
  '/static/empty/person.png': empty('user', 'question'),
  '/static/empty/order.png': empty('clipboard-text', 'question'),
  '/static/empty/quote.png': empty('tag', 'question'),
  '/static/empty/message.png': empty('chat-circle-dots', 'question'),
  '/static/empty/script.png': empty('quotes', 'question'),
  '/static/empty/picture.png': empty('image', 'question'),
  '/static/empty/task.png': empty('list-checks', 'check'),
  '/static/empty/note.png': empty('note-pencil', 'question'),
  '/static/common/failed.png': empty('cloud', 'warning'),
  '/static/RYX/pages/qudingbu.png': line('arrow-line-up'),
  '/static/RYX/pages/fenxiang.png': line('share-network'),
  '/static/RYX/pages/copy3.png': line('copy-bold', 16, blue),
  '/static/RYX/pages/code.jpg': scene.followPage,
  '/static/uploadClose.png': disc('x', 15.5, 'rgba(0,0,0,.55)'),
  '/static/defaultImg.png': standIn('car-profile-fill', blue, 'white'),
  '/static/default-head-square.png': standIn('user-fill'),
  '/static/common/success.png': disc('check', 56, green),
  '/static/common/tip.png': line('info-fill', 16, blue),

  // arrows of filter bars: inactive, active, and the two halves of a sort button
  'src/mvrUI/components/mvr-filter/icon/filter_up.png': fitted('caret-up-fill', 9, 5, still),
  'src/mvrUI/components/mvr-filter/icon/filter_up_a.png': fitted('caret-up-fill', 9, 5, blue),
  'src/mvrUI/components/mvr-filter/icon/filter_down.png': fitted('caret-down-fill', 9, 5, still),
  'src/mvrUI/components/mvr-filter/icon/filter_down_a.png': fitted('caret-down-fill', 9, 5, blue),
  '/static/RYX/order/screen_1.png': fitted('caret-up-fill', 9, 5, still),
  '/static/RYX/order/screen_2.png': fitted('caret-down-fill', 9, 5, 'var(--text-2)'),
  '/static/RYX/order/screen_3.png': fitted('caret-up-fill', 9, 5, blue),
  '/static/RYX/order/screen_4.png': fitted('caret-down-fill', 9, 5, still),

  // first start, sign-in, identity
  '/static/pages/init/first.png': slide('car-profile', 'currency-cny'),
  '/static/pages/init/second.png': slide('users', 'target'),
  '/static/pages/init/third.png': slide('storefront', 'megaphone'),
  '/static/login/checked.png': line('check-circle-fill', 18, blue),
  '/static/login/checking.png': line('circle', 18, grey),
  '/static/common/bg_zheng.png': scene.identityCard('portrait'),
  '/static/common/bg_gh.png': scene.identityCard('emblem'),
  '/static/common/watermark.png': scene.watermark,
  '/static/common/ps-yaoqiu.png': scene.photoRules,

  // sharing and paying
  '/static/share/vx.png': disc('chat-circle-dots', 48, chat),
  '/static/share/pyq.png': disc('users-three', 48, chat),
  '/static/share-icon1.png': disc('chat-circle-dots', 48, chat),
  '/static/share-icon2.png': disc('users-three', 48, chat),
  '/static/share-icon3.png': disc('download-simple', 48),
  '/static/share-icon4.png': disc('copy', 48),
  '/static/images/poster-panel.png': scene.posterPanel,
  '/static/pages/mine/pay-WeChat.png': disc('chat-circle-dots', 28, chat),
  '/static/pages/mine/pay-alipay.png': disc('wallet', 28, pay),
  '/static/common/pay-vx.png': disc('chat-circle-dots', 28, chat),
  '/static/payment-alipay.png': disc('wallet', 28, pay),
  '/static/payment-bankCard.png': disc('credit-card', 28, bank),
  '/static/common/other-way.png': disc('bank', 28, bank),
  '/static/common/check-yes.png': line('check-circle-fill', 20, blue),
  '/static/common/check-default.png': line('circle', 20, grey),
  '/static/pages/client/tag-goldcoin-inactive.png': scene.coinTile('free'),
  '/static/pages/client/tag-goldcoin-actived.png': scene.coinTile('chosen'),
  '/static/pages/client/tag-goldcoin-disable.png': scene.coinTile('closed'),

  // wallet
  '/static/common/coin-cz.png': line('plus-circle-duotone', 24, blue),
  '/static/common/coin-tx.png': line('arrow-circle-up-right-duotone', 24, blue),
  '/static/common/coin-yhk.png': disc('credit-card', 24, bank),
  '/static/common/coin-zfb.png': disc('wallet', 24, pay),
  '/static/common/withdraw-suc.png': disc('check', 64, green),
  '/static/common/keyboard-down.png': line('caret-down-bold', 16),
  '/static/common/backspace.png': line('backspace', 24, dark),
  '/static/common/key-del.png': line('backspace', 24, dark),
  '/static/pages/mine/bank-jianshe.png': disc('bank', 40, bank),
  '/static/pages/mine/bank-copy.png': line('copy-bold', 16, blue),

  // publish menu
  '/static/popupBtn-icon1.png': line('steering-wheel-fill', 24, 'white'),
  '/static/popupBtn-icon2.png': line('users-three-fill', 24, 'white'),
  '/static/popupBtn-icon3.png': line('chats-circle-fill', 24, 'white'),
  '/static/popupBtn-icon4.png': line('handshake-fill', 24, 'white'),
  '/static/popupBtn-icon5.png': line('binoculars-fill', 24, 'white'),
  '/static/popupBtnBg.png': line('binoculars-fill', 84, 'rgba(255,255,255,.24)'),
  '/static/popupBtnBg2.png': line('car-profile-fill', 84, 'rgba(255,255,255,.24)'),
  '/static/popup-icon_close.png': fitted('x', 17.5, 17.5),

  // mine tab, each icon in the size of its place
  '/static/servier-icon.png': line('headset', 24, dark),
  '/static/setting-icon.png': line('gear-six', 24, dark),
  '/static/mine-icon1.png': scene.platformBadge,
  '/static/mine-icon2.png': line('check-circle-fill', 12, blue),
  '/static/mine-icon_sourceLogo.png': mark('车源商', warm, warmGround),
  '/static/mine-icon_findCar2.png': fitted('binoculars-duotone', 25.5, 22.5, blue),
  '/static/mine-icon_trade2.png': fitted('shield-check-duotone', 22.5, 22.5, blue),
  '/static/mine-icon_usedcar2.png': fitted('steering-wheel-duotone', 23, 23, blue),
  '/static/mine-icon_appointment2.png': fitted('calendar-check-duotone', 22.5, 21.5, blue),
  '/static/mine-icon_findCar_x.png': fitted('envelope-open-duotone', 23.5, 22.5, blue),
  '/static/mine-icon_findCarTime_x.png': fitted('clock-countdown-duotone', 22.5, 22.5, blue),
  '/static/mine-icon_trade_x.png': fitted('shopping-bag-duotone', 22.5, 22.5, blue),
  '/static/mine-icon_source_x.png': fitted('garage-duotone', 22, 22, blue),
  '/static/mine-icon_price_x.png': fitted('tag-duotone', 20, 22.5, blue),
  '/static/mine-icon_order_x.png': fitted('receipt-duotone', 23, 23, blue),
  '/static/mine-icon-f6_x.png': fitted('users-bold', 16.5, 14),
  '/static/mine-icon_f6_x.png': fitted('graduation-cap-bold', 16.5, 12),
  '/static/mine-icon_f1_x.png': fitted('storefront-bold', 16.5, 15.5),
  '/static/mine-icon_f3_x.png': fitted('star-bold', 16.5, 15),
  '/static/mine-icon_f4_x.png': fitted('truck-bold', 16.5, 12),
  '/static/mine-icon_f5_x.png': fitted('note-pencil-bold', 16.5, 16),
  '/static/mine-icon_arrow.png': line('caret-right-bold', 12, grey),
  '/static/mine-ad.png': scene.advert(351, 80, scene.joint),
  '/static/reward.png': scene.reward,

  // stores and their certifications
  '/static/common/source-shop-centre-bg.png': scene.storeHeader,
  '/static/common/zy.png': mark('车源商', warm, warmGround),
  '/static/my/ziyuan_auth.png': mark('车源商', warm, warmGround),
  '/static/my/pingtai.png': line('seal-check-fill', 16, blue),
  '/static/my/qiye.png': line('buildings-fill', 16, blue),
  '/static/my/shenfen.png': line('identification-card-fill', 16, blue),
  '/static/my/shenfen-wei.png': line('identification-card-bold', 16, grey),

  // stamps of trades, quotes, appointments
  '/static/my/shixiao.png': stamp('已失效'),
  '/static/my/jiaoyisuccess.png': stamp('交易成功', green),
  '/static/my/jiaoyifail.png': stamp('交易失败'),
  '/static/pages/mine/order-daizhifu.png': mark('待支付', warm, warmGround),
  '/static/pages/mine/order-daiqueren.png': mark('待确认'),
  '/static/pages/mine/order-daiwoqueren.png': mark('待我确认', warm, warmGround),
  '/static/pages/mine/order-daiquerentiche.png': mark('待确认提车', warm, warmGround),
  '/static/pages/mine/order-tuikuang.png': mark('退款中'),
  '/static/pages/mine/xuncheing.png': mark('寻车中'),
  '/static/pages/mine/xuncheed.png': stamp('已过期'),
  '/static/pages/mine/jiaoyied.png': stamp('已成交', green),
  '/static/common/no-arrival.png': stamp('未到店'),
  '/static/common/yes-arrival.png': stamp('已到店', green),
  '/static/common/hxed.png': stamp('已核销', green),

  // customer orders
  '/static/common/order-djd.png': mark('待交定'),
  '/static/common/order-dqrht.png': mark('待确认合同'),
  '/static/common/order-dfwk.png': mark('待付尾款'),
  '/static/common/order-djc.png': mark('待交车'),
  '/static/common/order-yjc.png': mark('已交车', green, '#E9F5EF'),
  '/static/common/order-td.png': mark('退单', red, '#FDEEEE'),
  '/static/common/order-yqx.png': mark('已取消', 'var(--text-2)', 'var(--fill)'),
  '/static/common/order-new.png': mark('新车'),
  '/static/common/order-used.png': mark('二手', warm, warmGround),
  '/static/common/order-displace.png': mark('换新', green, '#E9F5EF'),
  '/static/common/order-list-new.png': mark('新'),
  '/static/common/order-list-old.png': mark('旧', warm, warmGround),
  '/static/common/order_rebate_n.png': line('hourglass-medium-bold', 16, warm),
  '/static/common/order_rebate_y.png': line('check-circle-fill', 16, green),
  '/static/common/partner_info_order_status.png': line('radio-button-fill', 12, blue),
  '/static/common/partner_info_order_status_red.png': line('radio-button-fill', 12, '#FF5E45'),
  '/static/common/record_suc.png': disc('check', 20, green),
  '/static/common/record_wait.png': disc('dots-three', 20),
  '/static/common/record_back.png': disc('arrow-u-up-left', 20, red),
  '/static/common/record_tx.png': line('stamp-fill', 12, 'var(--text-3)'),

  // chat
  '/static/chat/chatAlbum.png': tile('image'),
  '/static/chat/chatCamera.png': tile('camera'),
  '/static/chat/chatMap.png': tile('map-pin'),
  '/static/chat/service.png': tile('user-circle-plus'),
  '/static/chat/phone.png': tile('phone'),
  '/static/chat/chat_room_newcar.png': corner('新车'),
  '/static/chat/chat_room_usedcar.png': corner('二手车', bank),
  '/static/chat/playAudio_left.png': speaker(dark, 'white', false),
  '/static/chat/playAudio_leftA.gif': speaker(dark, 'white', false, true),
  '/static/chat/playAudio_right.png': speaker('white', 'var(--blue-ink)', true),
  '/static/chat/playAudio_rightA.gif': speaker('white', 'var(--blue-ink)', true, true),
  '/static/chat/send-fail.png': line('warning-circle-fill', 20, red),
  '/static/contactsSelected-icon.png': line('check-circle-fill', 20, blue),
  '/static/contactsSelect-icon.png': line('circle', 20, grey),
  '/static/fodderSelectState.png': scene.cornerCheck,

  // marketing
  '/static/common/activity-time.png': line('clock-bold', 16),
  '/static/common/act-shanchu.png': line('trash', 20),
  '/static/common/act-zhongzhi.png': line('stop-circle', 20),
  '/static/common/act-share.png': line('share-network', 20),
  '/static/common/act-tongji.png': line('chart-bar', 20),
  '/static/common/act-dit.png': line('note-pencil', 20),
  '/static/common/act-check.png': line('file-text', 20),
  '/static/common/act-share-bg.png': scene.activityPoster,
  '/client/image/static/shopActivityShare.jpg': scene.activityCard,
  '/client/image/static/shopQrCodeBg.jpg': scene.followPoster,
  '/client/image/static/defaultImg2.png': standIn('user-fill'),
  '/static/common/price-down.png': line('arrow-down-bold', 12, 'var(--down)'),
  '/static/common/hx.png': line('ticket', 20),
  '/static/common/code-share-bg.png': scene.cardHead,
  '/static/common/share-card-vxmini-bg.png': scene.cardInChat,
  '/static/common/share-card-phone.png': fitted('phone-fill', 19, 19, 'white'),
  '/static/common/share-card-company.png': fitted('buildings-fill', 18, 20, 'white'),
  '/static/common/share-card-local.png': fitted('map-pin-fill', 17, 23, 'white'),

  '/static/images/usedcar-banner.png': scene.advert(375, 120, {
    title: '二手车源',
    line: '同行在售 · 车况一目了然',
    form: 'hatch',
    color: '#2F5F93',
  }),

  ...samples,
  ...drawings,
}

/**
 * Returns the file of a picture: the app's URLs are files in `public`, pictures of a control are stored beside it.
 */
export const fileOf = (address: string) => (address.startsWith('/') ? `public${address}` : address)
