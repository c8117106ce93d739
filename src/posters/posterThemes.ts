export interface PosterTheme {
  id: string
  name: string
  bg: string
  /** The title. */
  gold: string
  ink: string
  /** The small lines at the foot. */
  sub: string
  /** Frame, hills and the box of the tag. */
  accent: string
  headerStyle: 'dark' | 'light'
}

export const posterThemes: PosterTheme[] = [
  {
    id: 'classic-gold',
    name: '经典金',
    bg: '#1c1714',
    gold: '#d4af37',
    ink: '#f5efe6',
    sub: '#bdae97',
    accent: '#d4af37',
    headerStyle: 'dark',
  },
  {
    id: 'ink-wash',
    name: '水墨',
    bg: '#f5f2ea',
    gold: '#8a6d3b',
    ink: '#2c2c2c',
    sub: '#6b6258',
    accent: '#3a3a3a',
    headerStyle: 'light',
  },
  {
    id: 'cinnabar',
    name: '朱砂',
    bg: '#7a1f1a',
    gold: '#f0d9a8',
    ink: '#fdf6ec',
    sub: '#e6c9b8',
    accent: '#f0d9a8',
    headerStyle: 'dark',
  },
  {
    id: 'celadon',
    name: '青瓷',
    bg: '#e8efe9',
    gold: '#3f6b5a',
    ink: '#26352e',
    sub: '#5c7468',
    accent: '#3f6b5a',
    headerStyle: 'light',
  },
]
