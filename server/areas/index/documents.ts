import type { World } from '../../world'

const texts: Record<string, [title: string, ...paragraphs: string[]]> = {
  agreement: [
    '用户协议',
    '欢迎使用沐弗车商。注册即表示您同意以真实身份经营，并对门店账号下的操作负责。',
    '请勿发布虚假车源或价格。被投诉并核实的信息会被下架。',
    '账号、密码和验证码仅供本人使用。',
  ],
  privacy: [
    '隐私政策',
    '我们只收集开店和交易需要的资料：手机号、身份与企业证件、门店照片，以及您主动填写的内容。',
    '证件仅用于审核，不向其他用户展示。',
    '位置、相机和通讯录只在您使用相应功能时读取。',
  ],
  transaction: [
    '在线服务协议',
    '担保交易的定金由平台保管，买方确认提车后支付给卖方。',
    '卖方不能按约交车时，定金原路退回。',
  ],
  rules: [
    '活动规则',
    '客户选择意向车型发起砍价，邀请好友助力，每位好友都有奖励。',
    '助力人数达到要求后，客户获得六位兑换码，到店出示即可核销。',
    '每个兑换码只能核销一次，活动结束 15 天后失效。',
  ],
  copyright: ['版权信息', '沐弗车商的界面、图标和文字归平台所有。', '门店发布的图片和文字归发布者所有。'],
  'article-143': [
    '等级权益说明',
    '合伙人按一个季度内推荐成交的单数分为白银、黄金、铂金和钻石四级，每季度第一天更新。',
    '等级越高，每一单的最低返佣越高：白银 500 元，黄金 550 元，铂金 600 元，钻石 700 元。',
  ],
  'article-144': [
    '合伙人返佣现金红包说明',
    '合伙人推荐的客户在门店提车后，门店从账户余额中向合伙人返佣，次日到账。',
    '返佣时可以使用平台发放的现金红包，红包抵扣的部分由平台承担。每单限用一张，过期作废。',
    '同一位客户以最先推荐的合伙人为准。',
  ],
  'article-145': [
    '门店等级说明',
    '平台按当月能力分和信任分评定门店等级，每月 1 日更新。',
    '能力分来自成交、跟进和发布车源；信任分来自履约、评价和资料完整度。',
    '等级越高，车源曝光和担保额度越高。',
  ],
  'article-146': [
    '积分说明',
    '能力分和信任分按自然月累计，次月 1 日清零并计入门店等级。',
    '跟进客户、完成订单、发布车源加能力分；按时履约、获得好评、完善资料加信任分。',
    '取消交易、逾期未处理会扣信任分。',
  ],
  service: ['在线客服', '工作时间：每天 9:00–21:00', '加急审核请备注门店名称和手机号。'],
}

/** Creates the texts that the app opens as web pages. */
export function documents(world: World) {
  for (const [name, [title, ...paragraphs]] of Object.entries(texts)) {
    world.uploads.set(`documents/${name}.html`, {
      type: 'text/html; charset=utf-8',
      content: `<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><title>${title}</title>
<style>body{margin:0 auto;max-width:640px;padding:16px;color:#333;font:16px/1.75 sans-serif}h1{font-size:20px}</style>
<h1>${title}</h1>${paragraphs.map((text) => `<p>${text}</p>`).join('')}</html>`,
    })
  }
}
