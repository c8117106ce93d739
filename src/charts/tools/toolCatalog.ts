import { path } from '@/core/server/path'

export interface ToolCatalogEntry {
  /** Also the name of its drawing. */
  id: string
  name: string
  href: string
  category: ToolCategory
  /** New: a red dot stands on its icon. */
  badge?: boolean
  /** Only announced; its link says so. */
  comingSoon?: boolean
}

export type ToolCategory = keyof typeof toolCategoryStyles

export const toolCategoryStyles = {
  mingli: { label: '命理', color: '#c41e3a' },
  bushi: { label: '占卜', color: '#4f5d95' },
  qimen: { label: '奇门', color: '#b8985f' },
  fengshui: { label: '风水', color: '#2f9d6a' },
  xingming: { label: '姓名', color: '#a0522d' },
  lifa: { label: '历法', color: '#8a8a8a' },
  service: { label: '服务', color: '#8a8a8a' },
}

const tool = (category: ToolCategory, id: string, name: string, href: string): ToolCatalogEntry => ({
  id,
  name,
  href,
  category,
})
const newTool = (...tool_: Parameters<typeof tool>) => ({ ...tool(...tool_), badge: true })
const announced = (category: ToolCategory, id: string, name: string) => ({
  ...tool(category, id, name, path`/paipan/tools/coming-soon?name=${name}`),
  comingSoon: true,
})

/** In the order in which they are shown. */
export const toolCatalog: ToolCatalogEntry[] = [
  tool('mingli', 'bazi', '八字排盘', '/paipan/bazi'),
  newTool('mingli', 'ziwei', '紫微斗数', '/paipan/ziwei'),
  newTool('mingli', 'qizheng', '七政四余', '/paipan/qizheng'),
  tool('mingli', 'yangming', '阳盘命理', '/paipan/yangpan'),
  newTool('mingli', 'hepan', '八字合盘', '/paipan/hepan'),
  newTool('mingli', 'mingli-qimen', '命理奇门', '/paipan/yinpan-mingli'),
  newTool('mingli', 'taiyi', '太乙神数', '/paipan/taiyi'),

  tool('bushi', 'liuyao', '六爻排盘', '/paipan/liuyao'),
  newTool('bushi', 'meihua', '梅花易数', '/paipan/meihua'),
  newTool('bushi', 'xiaoliuren', '小六壬', '/paipan/xiaoliuren'),
  newTool('bushi', 'daliuren', '大六壬', '/paipan/daliuren'),
  newTool('bushi', 'jinkoujue', '金口诀', '/paipan/jinkoujue'),
  newTool('bushi', 'kongming', '孔明神卦', '/paipan/kongming'),
  newTool('bushi', 'jinqianke', '金钱课', '/paipan/jinqianke'),
  newTool('bushi', 'xiaocheng', '小成图', '/paipan/xiaochengtu'),
  newTool('bushi', 'zhuge', '诸葛神数', '/paipan/zhuge'),

  tool('qimen', 'qimen', '奇门遁甲', '/paipan/qimen'),
  newTool('qimen', 'yinqimen', '阴盘奇门', '/paipan/yinpan'),
  newTool('qimen', 'feigong', '飞宫小奇门', '/paipan/feigong'),
  newTool('qimen', 'qimen-chuanren', '奇门穿壬', '/paipan/chuanren'),
  newTool('qimen', 'shanxiang-qimen', '山向奇门', '/paipan/shanxiang'),

  newTool('fengshui', 'compass', '电子罗盘', '/paipan/luopan'),
  newTool('fengshui', 'ruler', '立极尺', '/paipan/lijichi'),
  newTool('fengshui', 'flying-star', '玄空飞星', '/paipan/xuankong'),
  newTool('fengshui', 'bazhai', '八宅排盘', '/paipan/bazhai'),
  announced('fengshui', 'direction-map', '山向地图'),

  newTool('xingming', 'naming', '起名工具', '/paipan/qiming'),
  newTool('xingming', 'name-analysis', '姓名解析', '/paipan/xingming'),
  newTool('xingming', 'phone-analysis', '数字能量解读', '/paipan/shuzi'),

  newTool('lifa', 'calendar', '万年历', '/paipan/wannianli'),
  tool('lifa', 'solar-terms', '节气查询', '/paipan/jieqi'),
  tool('lifa', 'dictionary', '字典查询', '/paipan/zidian'),
  announced('lifa', 'char-filter', '汉字筛选'),

  announced('service', 'partner', '合伙人'),
  announced('service', 'mini-program', '小程序开发'),
  announced('service', 'vip-service', '会员服务'),
  announced('service', 'customer-service', '在线客服'),
]

export const findTool = (id: string) => toolCatalog.find((tool) => tool.id === id)
