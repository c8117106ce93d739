/** On what ground something may be collected, and what that means. */
export const legalBases = {
  合同履行: '为履行与您签订的用户协议所必需',
  同意: '基于您的明示同意收集，可随时撤回',
  合法利益: '为维护平台安全、优化服务所必需',
  法律义务: '为履行法定义务所必需',
}

export interface CollectedItem {
  name: string
  purpose: string
  isRequired: boolean
  legalBasis: keyof typeof legalBases
}

export interface CollectionCategory {
  id: string
  name: string
  icon: string
  description: string
  /** It can be switched among the permissions. */
  canManage: boolean
  fields: CollectedItem[]
}

const item =
  (isRequired: boolean) =>
  (name: string, purpose: string, legalBasis: CollectedItem['legalBasis']): CollectedItem => ({
    name,
    purpose,
    isRequired,
    legalBasis,
  })
const required = item(true)
const optional = item(false)

export const collectionCategories: CollectionCategory[] = [
  {
    id: 'account',
    name: '账号信息',
    icon: 'user',
    description: '用于创建和维护您的账户',
    canManage: false,
    fields: [
      required('手机号码', '账号注册、登录验证、找回密码', '合同履行'),
      required('用户昵称', '展示身份、社区互动', '合同履行'),
      optional('头像', '个人形象展示', '同意'),
      optional('性别', '个性化推荐、社区功能', '同意'),
      optional('出生日期', '命理服务、年龄验证', '同意'),
      optional('出生时辰', '命理排盘服务', '同意'),
      optional('出生地点', '命理排盘服务（时区计算）', '同意'),
      optional('邮箱地址', '重要通知、找回密码', '同意'),
    ],
  },
  {
    id: 'location',
    name: '位置信息',
    icon: 'map-pin',
    description: '用于附近功能和位置服务',
    canManage: true,
    fields: [
      optional('精确位置', '附近的人/驿站、同城发现', '同意'),
      optional('城市信息', '本地化内容推荐、活动筛选', '同意'),
      required('IP地址', '安全防护、区域服务', '合法利益'),
    ],
  },
  {
    id: 'device',
    name: '设备信息',
    icon: 'smartphone',
    description: '用于安全防护和服务优化',
    canManage: false,
    fields: [
      required('设备型号', '界面适配、问题排查', '合法利益'),
      required('操作系统版本', '兼容性保障、功能适配', '合法利益'),
      required('设备标识符', '账号安全、防欺诈', '合法利益'),
      required('网络类型', '服务质量优化', '合法利益'),
      required('应用版本', '功能更新、问题排查', '合法利益'),
    ],
  },
  {
    id: 'behavior',
    name: '行为记录',
    icon: 'activity',
    description: '用于改善产品体验和个性化推荐',
    canManage: true,
    fields: [
      optional('浏览历史', '个性化内容推荐', '同意'),
      optional('搜索记录', '搜索建议、历史记录', '同意'),
      optional('点击行为', '产品体验优化', '合法利益'),
      optional('学习进度', '课程续学、学习统计', '合同履行'),
      optional('收藏/关注', '内容聚合、更新提醒', '合同履行'),
    ],
  },
  {
    id: 'transaction',
    name: '交易记录',
    icon: 'credit-card',
    description: '用于订单处理和售后服务',
    canManage: false,
    fields: [
      required('订单信息', '交易记录、售后服务', '合同履行'),
      required('支付记录', '支付完成、退款处理', '合同履行'),
      optional('发票信息', '开具发票', '法律义务'),
      optional('收货地址', '实物商品配送', '合同履行'),
    ],
  },
  {
    id: 'interaction',
    name: '互动数据',
    icon: 'message-circle',
    description: '用于社区功能和内容审核',
    canManage: true,
    fields: [
      optional('发布内容', '社区展示、内容审核', '合同履行'),
      optional('评论/回复', '社区互动、内容审核', '合同履行'),
      optional('私信记录', '用户间通讯', '合同履行'),
      optional('举报记录', '内容治理、违规处理', '合法利益'),
    ],
  },
]
