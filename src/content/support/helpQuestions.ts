export interface HelpQuestion {
  id: number
  category: string
  question: string
  answer: string
  hot: boolean
}

const rows: [category: string, question: string, answer: string][] = [
  [
    '用户指南',
    '如何进行八字排盘？',
    '在首页点击「八字排盘」，输入出生日期、时间和性别，点击「开始排盘」即可。命盘会列出四柱、十神、大运和流年。',
  ],
  [
    '支付与订单',
    '购买课程后如何观看？',
    '已购课程都在「我的」-「我的课程」里，点开即可观看，可以不限次数地回看。',
  ],
  [
    '讲师指南',
    '如何成为认证讲师？',
    '在「我的」-「讲师入驻」提交申请，附上资质证明和教学经历。平台审核通过后，就可以上传课程。',
  ],
  [
    '圈主指南',
    '如何创建自己的圈子？',
    '在圈子页点击右上角的「+」，填写名称、简介和分类，设置加入门槛。创建之后，你就是圈主。',
  ],
  [
    '讲师指南',
    '课程可以申请退款吗？',
    '课程属于虚拟商品，购买并观看后原则上不退款。如果课程有质量问题或与描述不符，可在购买后7天内联系客服办理退款。',
  ],
  [
    '圈主指南',
    '收益如何提现？',
    '在「我的」-「收益管理」点击「申请提现」。满100元即可提现到微信、支付宝或银行卡，T+1至T+3个工作日到账。',
  ],
  [
    '账号问题',
    '如何修改登录密码？',
    '进入「我的」-「设置」-「账号与安全」-「登录密码」，验证手机号后，输入并确认新密码。',
  ],
  [
    '支付与订单',
    '如何开具发票？',
    '在「我的」-「我的订单」打开已支付的订单，点击「申请发票」，填写抬头和税号。电子发票会在3个工作日内发到你的邮箱。',
  ],
]

/** What the help centre shows, and what customer service answers from. */
export const helpQuestions: readonly HelpQuestion[] = rows.map(([category, question, answer], index) => ({
  id: index + 1,
  category,
  question,
  answer,
  hot: index < 3,
}))
