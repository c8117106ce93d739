export interface RoleApplicationSpec {
  seal: string
  name: string
  tagline: string
  agreement: string
  gains: { icon: string; title: string; note: string }[]
  conditions: string[]
  /** Where the role is applied for. Without it, the form is on this page. */
  next?: { page: string; button: string; note: string }
}

export const roleApplicationCatalog: Record<string, RoleApplicationSpec> = {
  teacher: {
    seal: '讲',
    name: '讲师',
    tagline: '把你的学问变成课程，触达百万学友',
    agreement: '《讲师合作协议》',
    gains: [
      { icon: 'graduation-cap', title: '开课授业', note: '发布课程与专栏，平台流量扶持' },
      { icon: 'coins', title: '课程收益分成', note: '学员付费收益按约定比例结算' },
      { icon: 'shield', title: '官方认证讲师', note: '认证徽章全站可见，建立专业信任' },
    ],
    conditions: ['需先完成实名认证', '在相关领域有专业积累或作品', '提交后 3 个工作日内完成资质审核'],
    next: {
      page: '/pkg-creator/teacher-certification/index',
      button: '前往讲师认证',
      note: '填写真实姓名、职称与资历证明，提交后由平台审核',
    },
  },
  merchant: {
    seal: '商',
    name: '商家',
    tagline: '开店卖国学好物，平台代运营帮你卖',
    agreement: '《商家入驻协议》',
    gains: [
      { icon: 'store', title: '开设店铺', note: '上架国学好物，触达精准人群' },
      { icon: 'coins', title: '订单收益结算', note: '交易货款按周期结算到钱包' },
      { icon: 'award', title: '平台代运营', note: '官方营销位与分销渠道扶持' },
    ],
    conditions: ['需有营业执照等合法经营资质', '提交后 3 个工作日内完成商家审核'],
    next: {
      page: '/pkg-merchant/join/index',
      button: '前往商家入驻',
      note: '已申请过会直接进入审核状态页；未申请则填写主体信息与资质证照',
    },
  },
  station_owner: {
    seal: '站',
    name: '分站站长',
    tagline: '承包一城国学生态，做你城市的文化主理人',
    agreement: '《站长合作协议》',
    gains: [
      { icon: 'landmark', title: '分站经营收益', note: '城市分站内交易与推广收益归属站长' },
      { icon: 'user-plus', title: '专属运营支持', note: '总部一对一运营指导与素材库' },
      { icon: 'award', title: '官方授权认证', note: '平台授牌，站长身份全站可见' },
    ],
    conditions: ['认同国学文化，有本地资源或社群运营经验优先', '分站为付费开通（年费制），开通后即刻生效'],
    next: {
      page: '/pkg-operator/join-station/index',
      button: '前往开通分站',
      note: '分站为付费开通，付款成功后账号即刻激活（非审核制）',
    },
  },
  operator: {
    seal: '运',
    name: '运营商',
    tagline: '区域推广合伙，两级分润共建生态',
    agreement: '《运营商合作协议》',
    gains: [
      { icon: 'landmark', title: '区域推广分润', note: '所辖区域交易两级分润' },
      { icon: 'user-plus', title: '团队管理权限', note: '发展并管理站长团队' },
      { icon: 'award', title: '官方合伙授权', note: '区域运营商官方授牌' },
    ],
    conditions: ['具备团队组建与区域拓展能力', '运营商为付费加盟（分档位），开通后即刻生效'],
    next: {
      page: '/pkg-operator/join-operator/index',
      button: '前往加盟运营商',
      note: '运营商为付费加盟，可选档位；付款成功后账号即刻激活（非审核制）',
    },
  },
  offline_station: {
    seal: '驿',
    name: '线下驿站',
    tagline: '门店挂牌，线上线下互导客流',
    agreement: '《线下驿站合作协议》',
    gains: [
      { icon: 'store', title: '门店挂牌授权', note: '官方驿站授牌，共享品牌' },
      { icon: 'landmark', title: '线上线下互导', note: '线上引流到店，到店转化线上' },
      { icon: 'coins', title: '到店服务收益', note: '线下课程与活动收益归属驿站' },
    ],
    conditions: ['拥有可挂牌的线下门店或活动空间', '提交后由平台审核，通过后开通驿站后台'],
  },
  institute: {
    seal: '研',
    name: '研究院',
    tagline: '学术共建，内容首发权益',
    agreement: '《研究院共建协议》',
    gains: [
      { icon: 'scroll-text', title: '内容首发权益', note: '优质学术内容平台优先推广' },
      { icon: 'graduation-cap', title: '学术共建席位', note: '参与课程与典籍内容共建' },
      { icon: 'award', title: '权威机构认证', note: '研究院身份官方背书' },
    ],
    conditions: ['需通过入会门槛自检', '入会缴纳保证金，完成年度任务可全额退还'],
    next: {
      page: '/pkg-institute/member-apply/index',
      button: '前往加入研究院',
      note: '含门槛自检与席位选择；完成年度任务可全额退还会费',
    },
  },
}
