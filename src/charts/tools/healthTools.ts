import { path } from '@/core/server/path'

/** A tool for the culture of traditional medicine. */
export interface HealthTool {
  /** Also the name of its drawing. */
  id: string
  name: string
  href: string
  /** Only announced; its link says so. */
  comingSoon?: boolean
}

const announced = (id: string, name: string): HealthTool => ({
  id,
  name,
  href: path`/tools/coming-soon?name=${name}`,
  comingSoon: true,
})

/** In the order in which they are shown. */
export const healthTools: HealthTool[] = [
  announced('tongue', '舌诊分析'),
  announced('face', '面诊分析'),
  announced('pulse', '脉象查询'),
  announced('constitution', '体质辨识'),
  announced('acupoint', '穴位查询'),
  announced('meridian', '经络图解'),
  announced('herb', '中药查询'),
  announced('prescription', '方剂大全'),
  announced('syndrome', '证候分析'),
  announced('health-calendar', '养生日历'),
  announced('five-elements', '五行体质'),
  announced('food-therapy', '食疗方案'),
  { id: 'wuyun', name: '五运六气', href: '/paipan/wuyunliuqi' },
  announced('ziwu', '子午流注'),
  announced('lingguibafa', '灵龟八法'),
  announced('health-ai', '健康顾问'),
]

const healthToolDescriptions: Record<string, string> = {
  wuyun: '五运六气节律 · 司天在泉 · 主客气推演',
}

export const describeHealthTool = ({ id }: HealthTool) => healthToolDescriptions[id] ?? '传统中医文化研究工具'
