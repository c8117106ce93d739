/** Family names of two characters. */
const doubleNames = new Set(
  '欧阳 太史 端木 上官 司马 东方 独孤 南宫 万俟 闻人 夏侯 诸葛 尉迟 公羊 赫连 澹台 皇甫 宗政 濮阳 公冶 太叔 申屠 公孙 慕容 仲孙 钟离 长孙 宇文 司徒 鲜于 司空 闾丘 子车 亓官 司寇 巫马 公西 颛孙 壤驷 公良 漆雕 乐正 宰父 谷梁 拓跋 夹谷 轩辕 令狐 段干 百里 呼延 东郭 南门 羊舌 微生 公户 公玉 公仪 梁丘 公仲 公上 公门 公山 公坚 左丘 公伯 西门 公祖 第五 公乘 贯丘 公皙 南荣 东里 东宫 仲长 子书 子桑 即墨 达奚 褚师 歐陽 司馬 東方 諸葛 尉遲 鍾離 長孫 申屠 呼延'.split(
    ' ',
  ),
)

/** Readings that a character has only as a family name. */
const readings: Record<string, string> = {
  单: 'shàn',
  曾: 'zēng',
  仇: 'qiú',
  解: 'xiè',
  区: 'ōu',
  查: 'zhā',
  盖: 'gě',
  任: 'rén',
  华: 'huà',
  朴: 'piáo',
  乐: 'yuè',
  翟: 'zhái',
  缪: 'miào',
  燕: 'yān',
  葛: 'gě',
  宁: 'nìng',
  尹: 'yǐn',
  员: 'yùn',
  折: 'shé',
  黑: 'hè',
  秘: 'bì',
  重: 'chóng',
  覃: 'qín',
  尉迟: 'yù chí',
  万俟: 'mò qí',
  令狐: 'líng hú',
  澹台: 'tán tái',
}

/** How many characters of a full name are the family name. */
export const familyNameLength = (characters: string[]) =>
  characters.length > 2 && doubleNames.has(characters.slice(0, 2).join('')) ? 2 : 1

export const readFamilyName = (characters: string[]): (string | undefined)[] =>
  readings[characters.join('')]?.split(' ') ?? []
