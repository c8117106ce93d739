export const deityShortNames: Partial<Record<string, string>> = {
  值符: '符',
  腾蛇: '蛇',
  太阴: '阴',
  六合: '六',
  白虎: '白',
  玄武: '玄',
  九地: '地',
  九天: '天',
}

export const starShortNames: Partial<Record<string, string>> = {
  天蓬: '蓬',
  天任: '任',
  天冲: '冲',
  天辅: '辅',
  天英: '英',
  天芮: '芮',
  天柱: '柱',
  天心: '心',
  天禽: '禽',
}

export const doorShortNames: Partial<Record<string, string>> = {
  休门: '休',
  生门: '生',
  伤门: '伤',
  杜门: '杜',
  景门: '景',
  死门: '死',
  惊门: '惊',
  开门: '开',
}

/** The type of the yinpan chart of an hour. */
export const hourChartLabel = '时盘'
