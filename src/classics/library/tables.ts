import type { BookSort } from '@/classics/records/library'

export const classicsCategories = Object.entries({
  all: '全部',
  lishi: '历史',
  foxue: '佛学',
  zhongyi: '中医',
  shushu: '术数',
  xiaoshuo: '小说',
  shici: '诗词',
  wenxue: '文学',
  zhexue: '哲学',
  yixue: '易学',
  bingfa: '兵法',
  keji: '科技',
  daojiao: '道教',
  dili: '地理',
}).map(([id, name]) => ({ id, name }))

/** The shelves that have a page of their own; the first stands in for any other. */
export const classicCategoryKeys = ['jing', 'shi', 'zi', 'ji', 'fo', 'dao', 'ming', 'yi']

export const classicsAiFeatures = [
  { icon: 'file-text', label: '文白翻译' },
  { icon: 'sparkles', label: '智能查词' },
  { icon: 'headphones', label: 'AI 听书' },
  { icon: 'network', label: '知识图谱' },
]

export const rankingSortTabs: { key: BookSort; label: string }[] = [
  { key: 'hot', label: '热门' },
  { key: 'new', label: '最新' },
]

export const contentTypeLabels = {
  audiobook: { label: '有声书', icon: 'headphones' },
  article: { label: '文章', icon: 'book-open' },
  video: { label: '视频', icon: 'video' },
  course: { label: '课程', icon: 'graduation-cap' },
}
