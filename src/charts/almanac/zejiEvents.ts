export interface ZejiEvent {
  key: string
  label: string
  /** The activities of the almanac that speak for the event. */
  terms: string[]
}

export interface ZejiCategory {
  key: string
  label: string
  events: ZejiEvent[]
}

/** "key label terms"; without terms the label is the only one. */
const toEvents = (...lines: string[]): ZejiEvent[] =>
  lines.map((line) => {
    const [key, label, ...terms] = line.split(' ')
    return { key, label, terms: terms.length ? terms : [label] }
  })

export const zejiCategories: ZejiCategory[] = [
  {
    key: 'common',
    label: '常用',
    events: toEvents(
      'jiaqu 嫁娶',
      'kaiye 开业 开市',
      'banjia 搬家 移徙 入宅',
      'chuxing 出行',
      'qianyue 签约 立券 交易',
      'jisi 祭祀',
      'qifu 祈福',
      'dongtu 动土',
    ),
  },
  {
    key: 'marriage',
    label: '婚姻嫁娶',
    events: toEvents(
      'dingmeng 订盟',
      'nacai 纳采',
      'jiaqu2 嫁娶',
      'anchuang 安床',
      'hezhang 合帐',
      'guanji 冠笄',
      'huiqinyou 会亲友',
    ),
  },
  {
    key: 'life',
    label: '生活起居',
    events: toEvents(
      'ruzhai 入宅 入宅 移徙',
      'chuxing2 出行',
      'lifa 理发',
      'muyu 沐浴',
      'saoshe 扫舍',
      'qiuyi 求医 求医 治病',
      'jiechu 解除',
    ),
  },
  {
    key: 'trade',
    label: '生产贸易',
    events: toEvents(
      'kaishi 开市',
      'jiaoyi 交易',
      'liquan 立券',
      'nacai2 纳财',
      'kaicang 开仓',
      'nachu 纳畜',
    ),
  },
  {
    key: 'build',
    label: '建筑迁移',
    events: toEvents(
      'dongtu2 动土',
      'shangliang 上梁',
      'qiji 起基',
      'xiuzao 修造',
      'zuozao 作灶',
      'chaixie 拆卸',
      'putu 破土',
    ),
  },
  {
    key: 'ritual',
    label: '祭祀祈福',
    events: toEvents(
      'jisi2 祭祀',
      'qifu2 祈福',
      'qiusi 求嗣',
      'zhaijiao 斋醮',
      'kaiguang 开光',
      'suhui 塑绘',
      'xietu 谢土',
    ),
  },
]

/** The first event that an activity of the almanac belongs to. */
export const findZejiEvent = (term: string): ZejiEvent | undefined =>
  zejiCategories
    .flatMap(({ events }) => events)
    .find(({ label, terms }) => label === term || terms.includes(term))
