export const seasons = ['春', '夏', '秋', '冬'] as const
export type Season = (typeof seasons)[number]

interface SeasonLook {
  /** Its element, to be bound as data-tone: that is how a page takes the season's colour. */
  tone: string
  /** Ink and paper of a poster. Six digits, so that two more can make them translucent. */
  color: string
  bg: string
  /** What all things do in it. */
  desc: string
}

export const seasonPalette: Record<Season, SeasonLook> = {
  春: { tone: '木', color: '#3f7d3a', bg: '#eef5ec', desc: '生发' },
  夏: { tone: '火', color: '#b5432a', bg: '#fdf0ec', desc: '生长' },
  秋: { tone: '金', color: '#a8742c', bg: '#faf4e8', desc: '收敛' },
  冬: { tone: '水', color: '#33628c', bg: '#edf3f8', desc: '闭藏' },
}
