const bookColors = ['red', 'brown', 'green', 'blue', 'gray', 'cream'] as const
export type BookColor = (typeof bookColors)[number]

export const isBookColor = (color?: string): color is BookColor => bookColors.some((known) => known === color)

/** Books whose category everybody knows. */
const titlesByCategory: Record<string, string> = {
  易经: '周易 梅花易数',
  儒家: '论语 孟子 大学 中庸 孝经',
  经部: '尚书 诗经 千字文 三字经',
  道家: '道德经 庄子',
  医家: '黄帝内经',
  兵家: '孙子兵法',
  法家: '韩非子',
  诸子: '墨子 鬼谷子',
  子部: '山海经 茶经',
  史部: '史记 资治通鉴 汉书 三国志 左传 战国策',
  集部: '楚辞 陶渊明集 李太白集 杜工部集 东坡乐府 漱玉词 文心雕龙 聊斋志异 金瓶梅',
  命理: '滴天髓 子平真诠 三命通会 渊海子平 穷通宝鉴',
  紫微: '紫微斗数全书',
  风水: '葬经 阳宅三要 地理五诀',
  奇门: '奇门遁甲大全',
}
const classicTitleCategories = new Map(
  Object.entries(titlesByCategory).flatMap(([category, titles]) =>
    titles.split(' ').map((title) => [title, category]),
  ),
)

/** The first word that the category contains decides. */
const classicCategoryColorRules: [RegExp, BookColor][] = [
  [/易经|周易|易类|梅花|预测|占卜/, 'cream'],
  [/命理|八字|子平|滴天髓|三命|渊海|穷通/, 'brown'],
  [/紫微|斗数/, 'blue'],
  [/风水|堪舆|阳宅|葬|地理/, 'green'],
  [/奇门|遁甲|六壬|太乙/, 'red'],
  [/[经儒]/, 'brown'],
  [/史/, 'blue'],
  [/[子道医兵法墨]|纵横/, 'green'],
  [/[集诗词赋文]/, 'red'],
]

/** The colour of a classic's FlatCover, by its category or, without one, by its title. */
export function classicCoverColor(title: string, category?: string): BookColor {
  const known = category || classicTitleCategories.get(title.replace(/[《》]/g, '')) || ''
  return classicCategoryColorRules.find(([words]) => words.test(known))?.[1] ?? 'gray'
}
