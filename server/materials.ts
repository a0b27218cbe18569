/** Texts of the platform's posters and videos. `npm run pictures` draws their pictures from them. */
export interface PosterText {
  /** File name of the picture. */
  file: string
  category: string
  title: string
  line: string
  /** The largest text on the poster. */
  big: string
}

/** Ten posters per category, each as title, line and largest text. */
const posters: Record<string, string> = {
  新车推荐: `
    本周到店新车|实车在店 欢迎试驾|新到店
    家用轿车精选|省油 好停 一家都合适|轿车
    七座出行季|三排都坐得下|七座
    城市SUV专场|高坐姿 好视野|SUV
    新能源到店体验|充一次 跑一周|新能源
    人生第一台车|十万以内 省心开走|首车
    城市通勤小车|好开 好停 好看|小车
    商务接待之选|宽敞 安静 体面|商务
    现车当天提|手续一站办齐|现车
    周末试驾会|带上家人 一起来开|试驾`,
  限时特惠: `
    月末冲量价|仅限本月最后三天|直降1.2万
    秋日购车节|订车就送三年保养|3年保养
    店庆回馈|老客户带新客户都有礼|店庆礼
    清库特价|只有八台 先到先得|8台
    购置税补贴|本店全额承担|税全免
    团购日|满三人成团 再省三千|省3000
    周末限时抢|周六日到店有礼|48小时
    展车特卖|车况如新 价格更低|展车价
    送装潢大礼包|贴膜 脚垫 行车记录仪|礼包
    老客户专享价|凭行驶证再减|再减2000`,
  以旧换新: `
    旧车换新车|线上估价 当天打款|高价收
    置换补贴到店领|最高补贴一万元|1万元
    旧车不好卖|交给我们 三天成交|3天
    免费上门评估|十五分钟出价|15分钟
    换大一号的家|五座换七座 补差价就行|换七座
    油车换电车|补贴叠加更划算|双补贴
    手续全代办|过户 提档 上牌|全代办
    旧车抵首付|不用先卖再买|抵首付
    老旧车别闲着|报废也有补贴|有补贴
    换车估价周|到店估价就有礼|估价周`,
  金融方案: `
    轻松首付|先开走 慢慢还|30%
    零利息分期|最长二十四期|0利息
    月供一千出头|家用轿车方案|1080元
    快速审批|一张身份证就能办|2小时
    提前还款不收费|资金安排更自由|0违约金
    低月供方案|前低后高 压力更小|低月供
    保险也能分期|分十二期 一次办好|12期
    购车贷款怎么选|三种方案当面算清|3方案
    个体户也能贷|流水就是信用|能贷
    尾款灵活付|还清 换车 再分期|3选1`,
  用车知识: `
    雨天行车提醒|减速 开灯 拉开车距|慢行
    冬季胎压检查|冷车时量最准|2.5
    首次保养别错过|五千公里或半年|首保
    玻璃起雾怎么办|开空调 对着前挡吹|除雾
    长途出发前检查|轮胎 刹车 机油 灯光|四查
    新手停车口诀|看镜 回轮 慢倒|停车
    电瓶亏电怎么救|红接正 黑接铁|搭电
    省油驾驶习惯|稳油门 早预判|省油
    年检时间表|六年以内免上线|年检
    儿童座椅怎么装|后排 反向 卡扣到位|安全`,
  节日问候: `
    美好一天开始|愿你出门一路绿灯|早安
    忙完早点回家|路上慢慢开|晚安
    周末愉快|和家人去近郊走走|周末
    新年快乐|平安是最好的礼物|新年
    中秋团圆|月圆人圆 一路平安|中秋
    国庆出行平安|高速免费 提前规划|国庆
    劳动节快乐|向每一位奔波的人致敬|五一
    端午安康|粽香满路 平安到家|端午
    元宵喜乐|灯火可亲 家人闲坐|元宵
    母亲节快乐|载她去看一次海|感恩`,
}

const rowsOf = (texts: string, folder: string, category: string): PosterText[] =>
  texts
    .trim()
    .split('\n')
    .map((row, index) => {
      const [title = '', line = '', big = ''] = row.trim().split('|')
      return { file: `${folder}-${index + 1}.svg`, category, title, line, big }
    })

/** The library's posters, category by category. */
export const posterTexts = Object.entries(posters).flatMap(([category, texts], index) =>
  rowsOf(texts, String(index + 1), category),
)

/** Posters for recruiting partners. */
export const partnerPosters = rowsOf(
  `
    介绍一位朋友买车|成交就有佣金|500元
    朋友圈里的好生意|转发就能赚|转发赚
    在家也能创业|不用囤货 不用坐班|0投入
    合伙人招募中|与门店一起赚钱|一起赚
    身边有人要买车吗|告诉我们 谢礼奉上|有谢礼
    每月多一份收入|介绍越多 等级越高|四级`,
  'partner',
  '合伙人',
)

/** Posters of the platform's campaigns, newest first. */
export const campaignPosters = rowsOf(
  `
    春日砍价购车节|邀好友助力 一起砍到底|砍价
    新年砍价购车节|好友越多 砍得越多|一起砍
    冬季暖车砍价季|十位好友 砍出底价|砍底价`,
  'campaign',
  '限时特惠',
)

/** Videos and their covers, such as `/static/sample/films/1.mp4` and `1.svg`. */
export const videoTexts = [
  ['门店实拍', '三十秒看懂新车到店', '实车外观一圈看完'],
  ['车主服务', '以旧换新怎么省心', '从估价到提车只要三步'],
  ['用车知识', '雨天行车这样开', '灯光 车距 刹车三件事'],
  ['门店实拍', '跨省发车全程实拍', '装车 在途 交车'],
  ['用车知识', '冬天热车要多久', '起步慢行就够了'],
  ['车主服务', '首次保养做什么', '机油 滤芯 全车检查'],
  ['门店实拍', '交车仪式这样办', '一束花 一张合影'],
  ['用车知识', '胎压多少才合适', '车门边上写着答案'],
  ['车主服务', '过户需要带什么', '四样证件 半天办完'],
  ['门店实拍', '展厅里的一天', '从开门到送走最后一位'],
  ['用车知识', '高速爆胎怎么办', '握稳方向 慢慢减速'],
  ['车主服务', '贷款购车三分钟讲清', '首付 月供 利息'],
].map(([category = '', title = '', line = ''], index) => ({ file: `${index + 1}`, category, title, line }))

/** Pictures for activities: covers of 680 × 300 pixels, details of 750 × 560. */
export const activityTexts = rowsOf(
  `
    周末试驾会|带上家人 一起来开|试驾有礼
    以旧换新月|旧车抵首付 到店估价|高价收车
    新年开门红|订车送三年保养|新年购车
    新能源体验日|充一次 跑一周|新能源
    七座家庭专场|三排都坐得下|七座
    月末清库|展车特卖 先到先得|展车价
    零利息购车节|最长二十四期|0利息
    老客户回馈|转介绍 双方都有礼|双份礼
    城市SUV专场|高坐姿 好视野|SUV
    首车优惠季|十万以内 省心开走|首车
    团购专场|满三人成团 再省三千|省3000
    夏日免费检测|空调 刹车 轮胎 电瓶|免费查
    国庆不打烊|假期看车 当天提车|当天提
    店庆九周年|九台特价车 先到先得|9周年`,
  'activity',
  '门店活动',
)
