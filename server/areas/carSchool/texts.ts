/** The school's articles. A line begins with what it is: # a head, 1. a step, - a point, > a saying, ! a picture. */
export interface ArticleText {
  category: string
  title: string
  /** What a reader gets from it. */
  lead: string
  /** Its cover below /static/sample/articles/ and its icon below /static/sample/tools/. */
  cover: string
  icon: string
  recommended?: true
  /** What its button opens. */
  jump?: 'web' | 'app'
  text: string
}

export const articleTexts: ArticleText[] = [
  {
    category: '获客技巧',
    title: '2个方法提高让你客流翻倍',
    lead: '不用多花一分钱广告费：把老客户请回来，把门口的人请进来。照着做两周，就能看到到店人数的变化。',
    cover: 'customers',
    icon: 'users-three',
    recommended: true,
    jump: 'web',
    text: `
      门店没客户，多半不是没有人想买车，而是想买车的人不知道你。下面两个方法，一家四个人的小店也能当天开始。
      # 方法一：请老客户回来
      1. 在客户列表里找出一年前成交的客户，每人每天联系五位。
      2. 先问车况，再提醒保养，最后才说到店有礼。
      3. 客户答应来，当场约好日期，并写进跟进记录。
      4. 到店以后请他给朋友发一张活动海报。
      > 老客户介绍来的人，成交率通常是陌生客户的三倍。
      # 方法二：让门口的人走进来
      1. 把最便宜的一台现车停在最显眼的位置，价格写大。
      2. 门口放一张写着“免费估价”的桌子，配一位同事。
      3. 每位来问的人都加上微信，并发去自己的名片。
      !/static/sample/photos/suv-grey-side.png
      # 每天只看三个数
      - 今天联系了几位老客户
      - 今天到店几位
      - 今天加了几位微信
      三个数连续两周都在涨，客流自然翻倍。`,
  },
  {
    category: '获客技巧',
    title: '一张名片带来的十位客户',
    lead: '电子名片发出去以后，谁看过、从哪里来，一眼就知道。先联系看过两次以上的人。',
    cover: 'growth',
    icon: 'identification-card',
    text: `
      名片不是加好友时顺手一发，而是一张会说话的小海报。
      # 什么时候发
      1. 加上微信的头一分钟，附一句“有车随时问我”。
      2. 客户看完车离店以后，当晚再发一次。
      3. 节日问候时，代替群发的祝福图片。
      # 发出去以后
      每天早上打开“我的名片数据”，看过两次以上的访客先打电话。`,
  },
  {
    category: '获客技巧',
    title: '朋友圈这样发，没人屏蔽你',
    lead: '三分生活，三分知识，三分现车，一分活动。',
    cover: 'camera',
    icon: 'image',
    text: `
      天天刷屏卖车，朋友只会把你屏蔽。试试十条里只有四条和卖车有关。
      - 三条生活：孩子、天气、门口的花
      - 三条知识：胎压、年检、怎么挑首台车
      - 三条现车：一张好照片，一句实话
      - 一条活动：写清日期和名额
      !/static/sample/photos/hatch-red-front.png
      照片请在上午十点前拍，车身最干净，光也最柔和。`,
  },
  {
    category: '获客技巧',
    title: '五张照片把车卖出去',
    lead: '左前、右后、内饰、仪表、轮胎。顺序对了，电话就多了。',
    cover: 'camera',
    icon: 'video',
    text: `
      1. 左前四十五度：车头朝光，人离车五步。
      2. 右后四十五度：后备箱关好，牌照遮住。
      3. 内饰：从后排往前拍，座椅先吸尘。
      4. 仪表：点火以后拍，里程要看得清。
      5. 轮胎：车轮打正，花纹拍近。
      !/static/sample/photos/sedan-silver-inside.png`,
  },
  {
    category: '获客技巧',
    title: '合伙人怎么找，找谁',
    lead: '修理厂、洗车店、驾校教练：他们每天都在和要买车的人说话。',
    cover: 'deal',
    icon: 'handshake',
    text: `
      先列出方圆三公里内每天和车主打交道的人，再一家一家去坐坐。
      1. 说清楚介绍一位客户有多少佣金，什么时候到账。
      2. 当面帮他扫码登记，别让他回家再弄。
      3. 第一笔佣金当天结，并拍照留念。
      > 合伙人不是越多越好，每个月都有介绍的五位，胜过登记了就忘的五十位。`,
  },
  {
    category: '新手入门',
    title: '新人到店第一周做什么',
    lead: '七天，每天一件事。第七天，你就能独立接待客户。',
    cover: 'newcomer',
    icon: 'user-plus',
    recommended: true,
    text: `
      1. 认人：记住每位同事负责什么。
      2. 认车：把在售的车都坐一遍，记下价格。
      3. 认路：走一遍试驾路线，哪里掉头心里有数。
      4. 旁听：跟老同事接待三位客户，只听不说。
      5. 打电话：给十位老客户做回访。
      6. 报价：用报价器算三套方案，请主管看。
      7. 接待：独立接待第一位客户，结束后写总结。`,
  },
  {
    category: '新手入门',
    title: '十分钟学会担保交易',
    lead: '定金由平台保管，车和钱都放心。',
    cover: 'deal',
    icon: 'shield-check',
    text: `
      和没见过面的同行做生意，先看这一篇。
      1. 在车源详情里点“担保交易”，填好车价和定金。
      2. 对方确认以后，双方各付一笔定金，由平台保管。
      3. 验车、付尾款、交车，每一步双方都要确认。
      4. 交易完成，定金退回各自的账户。
      有争议时不要私下转账，先联系平台客服。`,
  },
  {
    category: '新手入门',
    title: '看懂一辆二手车的车况',
    lead: '先看漆面，再看螺丝，最后看水印。',
    cover: 'service',
    icon: 'car-profile',
    text: `
      # 外面
      - 漆面颜色是否一致，对着光看有没有橘皮纹
      - 门缝左右是否一样宽
      # 打开以后
      - 机盖和车门的螺丝有没有拧过的痕迹
      - 安全带拉到底，看根部有没有水印
      !/static/sample/photos/suv-grey-lamp.png
      # 开起来
      - 冷车点火听三十秒
      - 低速过减速带，听底盘有没有异响`,
  },
  {
    category: '成交话术',
    title: '客户说“我再看看”怎么接',
    lead: '别急着降价。先问一句：您最不放心的是哪一点？',
    cover: 'talk',
    icon: 'chats-circle',
    recommended: true,
    jump: 'app',
    text: `
      “再看看”有三种意思，接法各不相同。
      # 没看上车
      > 您平时主要是上下班开，还是一家人出门？我按用途给您再挑两台。
      # 觉得贵
      > 价格先放一边，这台车您满意吗？满意的话，我去帮您算一套轻松些的方案。
      # 要和家里商量
      > 应该的。我把配置和价格发给您，晚上方便的话，我和您爱人也说两句？`,
  },
  {
    category: '成交话术',
    title: '电话邀约的三句话',
    lead: '一句问候，一个理由，一个二选一。',
    cover: 'talk',
    icon: 'phone-call',
    text: `
      1. 问候：“您好，上周您问过的那台车还在。”
      2. 理由：“周六有一批现车到店，可以当天试驾。”
      3. 二选一：“您上午方便，还是下午方便？”
      约好以后马上发定位和名片，前一晚再提醒一次。`,
  },
  {
    category: '成交话术',
    title: '报价不是报数字',
    lead: '先讲价值，再给总价，最后才拆开来谈。',
    cover: 'growth',
    icon: 'calculator',
    text: `
      客户只听到一个数字，就只会和别家比数字。
      1. 先说车：现车、配置、几天能提。
      2. 再说总价：含税、含保险、含上牌，不再加钱。
      3. 最后拆开：哪一项他自己能办，就让他自己选。`,
  },
  {
    category: '政策解读',
    title: '以旧换新，材料一次备齐',
    lead: '带齐这六样，少跑一趟。具体金额以当地公告为准。',
    cover: 'rules',
    icon: 'file-text',
    text: `
      各地的补贴金额和截止日期不同，请先查看当地公告，再告诉客户。
      1. 车主身份证
      2. 旧车行驶证和登记证书
      3. 旧车转让或报废的证明
      4. 新车购车发票
      5. 新车行驶证
      6. 车主本人的银行卡
      请提醒客户：新旧两台车要登记在同一个人名下。`,
  },
  {
    category: '政策解读',
    title: '过户当天的流程',
    lead: '从验车到拿证，一上午办完。',
    cover: 'rules',
    icon: 'clipboard-text',
    text: `
      1. 处理完所有违章，并确认没有抵押。
      2. 开车到登记地的车管所验车、拍照。
      3. 开具二手车销售发票。
      4. 交材料、选号、领取新的行驶证。
      5. 同一天办好保险过户，别让车空着保障上路。`,
  },
]
