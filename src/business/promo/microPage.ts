export interface BannerImage {
  url: string
  link: string
}

/** Each type of block has some of these. */
export interface BlockConfig {
  content?: string
  intro?: string
  showStats?: boolean
  source?: string
  images?: BannerImage[]
  courseIds?: string[]
  agentIds?: string[]
}

/** One floor (楼层) of a page. */
export interface MicroPageBlock {
  id: string
  type: string
  title?: string
  config?: BlockConfig
  sortOrder?: number
}

export interface MicroPage {
  id: string
  name: string
  /** Anything but "PUBLISHED" is a draft. */
  status?: string
  components?: MicroPageBlock[]
}

export interface MicroPageBlockType {
  type: string
  name: string
  icon: string
  desc: string
  defaultTitle: string
  defaultConfig: BlockConfig
  /** Its settings open as soon as it is added. */
  configurable: boolean
  summarize(config: BlockConfig): string
}

export const microPageComponentCatalog: MicroPageBlockType[] = [
  {
    type: 'richtext',
    name: '公告',
    icon: 'file-text',
    desc: '富文本公告 / 活动说明',
    defaultTitle: '公告',
    defaultConfig: { content: '' },
    configurable: true,
    summarize: ({ content }) => content?.slice(0, 24) || '未填写内容',
  },
  {
    type: 'master-card',
    name: '站长名片',
    icon: 'user',
    desc: '展示你的头像 / 简介 / 经营数据',
    defaultTitle: '站长名片',
    defaultConfig: { intro: '', showStats: true },
    configurable: true,
    summarize: ({ intro }) => intro?.slice(0, 24) || '展示站长信息',
  },
  {
    type: 'recommend',
    name: '精选内容',
    icon: 'grid',
    desc: '平台精选好课好物内容流',
    defaultTitle: '精选推荐',
    defaultConfig: { source: 'recommend' },
    configurable: true,
    summarize: () => '平台精选好课好物',
  },
  {
    type: 'banner',
    name: '轮播图',
    icon: 'image',
    desc: '首页顶部轮播海报',
    defaultTitle: '轮播图',
    defaultConfig: { images: [] },
    configurable: true,
    summarize: ({ images }) => `${images?.length ?? 0} 张图`,
  },
  {
    type: 'recommend-course',
    name: '推荐课程',
    icon: 'book-open',
    desc: '把你想推广的课程置顶',
    defaultTitle: '站长推荐课程',
    defaultConfig: { courseIds: [] },
    configurable: false,
    summarize: ({ courseIds }) => `${courseIds?.length ?? 0} 门课程`,
  },
  {
    type: 'recommend-agent',
    name: '推荐智能体',
    icon: 'cpu',
    desc: '推荐你的专属智能体',
    defaultTitle: '站长推荐智能体',
    defaultConfig: { agentIds: [] },
    configurable: false,
    summarize: ({ agentIds }) => `${agentIds?.length ?? 0} 个智能体`,
  },
]

export const findMicroPageBlockType = (type: string) =>
  microPageComponentCatalog.find((entry) => entry.type === type)

export const getMicroPageBlockIcon = (type: string) => findMicroPageBlockType(type)?.icon ?? 'box'

export const nameBlockType = (type: string) => findMicroPageBlockType(type)?.name ?? type

export const nameBlock = ({ title, type }: MicroPageBlock) => title || nameBlockType(type)

export const summarizeMicroPageBlock = ({ type, config }: MicroPageBlock) =>
  findMicroPageBlockType(type)?.summarize(config ?? {}) ?? ''

export const sortBlocks = <Block extends MicroPageBlock>(blocks: Block[]) =>
  [...blocks].sort((one, other) => (one.sortOrder ?? 0) - (other.sortOrder ?? 0))

/** Behind all others, also when deleting has left gaps in their numbers. */
export const nextSortOrder = (blocks: MicroPageBlock[]) =>
  Math.max(blocks.length, ...blocks.map(({ sortOrder }) => (sortOrder ?? 0) + 1))
