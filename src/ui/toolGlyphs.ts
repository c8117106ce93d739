/** The drawings of the chart and health tools, on a grid of 48: main lines, thin faint lines, washes and solid dots. */
export interface ToolGlyph {
  line?: string
  fine?: string
  wash?: string
  dot?: string
}

const circle = (x: number, y: number, r: number) =>
  `M${x - r} ${y}a${r} ${r} 0 1 1 ${2 * r} 0a${r} ${r} 0 1 1-${2 * r} 0Z`

const box = (x: number, y: number, width: number, height = width, r = 3) =>
  `M${x + r} ${y}h${width - 2 * r}a${r} ${r} 0 0 1 ${r} ${r}v${height - 2 * r}a${r} ${r} 0 0 1-${r} ${r}` +
  `h-${width - 2 * r}a${r} ${r} 0 0 1-${r}-${r}v-${height - 2 * r}a${r} ${r} 0 0 1 ${r}-${r}Z`

/** Lines from one radius to another, all around the middle. */
const rays = (count: number, from: number, to: number) =>
  Array.from({ length: count }, (_, index) => {
    const angle = (2 * Math.PI * index) / count
    const at = (r: number) =>
      `${(24 + r * Math.sin(angle)).toFixed(1)} ${(24 - r * Math.cos(angle)).toFixed(1)}`
    return `M${at(from)}L${at(to)}`
  }).join('')

/** Yang and yin lines, from the top: "101" is 离. */
const lines = (x: number, y: number, width: number, kinds: string, step: number) =>
  [...kinds]
    .map((kind, index) => {
      const part = width * 0.38
      const gap = width - 2 * part
      return `M${x} ${y + index * step}${kind === '1' ? `h${width}` : `h${part}m${gap} 0h${part}`}`
    })
    .join('')

const palaces = { line: box(6, 6, 36), fine: 'M18 6v36M30 6v36M6 18h36M6 30h36' }
const coin = (x: number, y: number, r: number) =>
  circle(x, y, r) + box(x - r * 0.3, y - r * 0.3, r * 0.6, r * 0.6, 0.5)
const leafLeft = 'M24 33c-9 0-14-4-15-12 9 0 15 4 15 12Z'
const leafRight = 'M24 25c0-8 5-13 15-13 0 8-6 13-15 13Z'
const heart = 'M24 41S6 31 6 18.5a9.5 9.5 0 0 1 18-4 9.5 9.5 0 0 1 18 4C42 31 24 41 24 41Z'

export const toolGlyphs: Record<string, ToolGlyph> = {
  // Fate
  bazi: {
    line: [5, 15, 25, 35].map((x) => box(x, 6, 8, 36)).join(''),
    fine: 'M5 24h8M15 24h8M25 24h8M35 24h8',
    wash: box(25, 6, 8, 36),
  },
  ziwei: {
    line: box(6, 6, 36) + box(15, 15, 18, 18, 1),
    fine: 'M15 6v9M24 6v9M33 6v9M15 33v9M24 33v9M33 33v9M6 15h9M6 24h9M6 33h9M33 15h9M33 24h9M33 33h9',
    dot: 'M24 18l1.7 4.3 4.3 1.7-4.3 1.7L24 30l-1.7-4.3L18 24l4.3-1.7Z',
  },
  qizheng: {
    line: circle(24, 24, 6),
    fine: circle(24, 24, 12.5) + circle(24, 24, 19),
    wash: circle(24, 24, 6),
    dot: [
      [24, 11.5],
      [35, 30],
      [13, 30],
      [37.5, 10.5],
      [10.5, 37.5],
      [5, 22],
    ]
      .map(([x, y]) => circle(x, y, 2.4))
      .join(''),
  },
  yangming: { ...palaces, wash: box(18, 18, 12, 12, 0), dot: circle(24, 24, 4) },
  hepan: {
    line: circle(17.5, 24, 12.5) + circle(30.5, 24, 12.5),
    wash: 'M24 13.3a12.5 12.5 0 0 1 0 21.4 12.5 12.5 0 0 1 0-21.4Z',
    dot: circle(24, 24, 2.6),
  },
  'mingli-qimen': { ...palaces, dot: circle(24, 20.5, 3) + 'M18.5 29.5c0-3.5 2-5 5.5-5s5.5 1.5 5.5 5Z' },
  taiyi: {
    line: `${circle(24, 24, 19)}M15 24h18`,
    fine: circle(24, 24, 13) + rays(16, 13, 19),
    wash: circle(24, 24, 13),
  },

  // Divination
  liuyao: { line: lines(8, 7, 32, '101100', 6.8), wash: box(4, 24, 40, 6.8, 2) },
  meihua: {
    line: 'M16 13a8 8 0 0 1 16 0 8 8 0 0 1 4.9 15.2A8 8 0 0 1 24 37.6a8 8 0 0 1-12.9-9.4A8 8 0 0 1 16 13Z',
    fine: 'M24 20v-7M28 22.7l6.5-2.1M26.5 27.5l4 5.5M21.5 27.5l-4 5.5M20 22.7l-6.5-2.1',
    wash: 'M16 13a8 8 0 0 1 16 0 8 8 0 0 1 4.9 15.2A8 8 0 0 1 24 37.6a8 8 0 0 1-12.9-9.4A8 8 0 0 1 16 13Z',
    dot: circle(24, 24.5, 2.8),
  },
  xiaoliuren: {
    line: 'M9 30V15a4 4 0 0 1 8 0v10M17 25V9a4 4 0 0 1 8 0v16M25 25V11a4 4 0 0 1 8 0v17l3-4a3.5 3.5 0 0 1 5.5 4.3L34 39c-2 3-5 4-9 4-10 0-16-4-16-13',
    dot: [
      [13, 17],
      [21, 11],
      [29, 13],
      [13, 27],
      [21, 24],
      [29, 25],
    ]
      .map(([x, y]) => circle(x, y, 1.9))
      .join(''),
  },
  daliuren: {
    line: circle(24, 24, 19) + circle(24, 24, 11),
    fine: rays(12, 11, 19),
    wash: circle(24, 24, 11),
    dot: circle(24, 24, 2.6),
  },
  jinkoujue: {
    line: [5, 15, 25, 35].map((y) => box(9, y, 30, 8, 2)).join(''),
    wash: box(9, 25, 30, 8, 2),
    dot: [9, 19, 29, 39].map((y) => circle(24, y, 1.8)).join(''),
  },
  kongming: {
    line: 'M24 34C12 32 6 21 9 11c4-4 9-6 15-6s11 2 15 6c3 10-3 21-15 23Zv9',
    fine: 'M24 34L14.5 8M24 34V5M24 34l9.5-26',
    wash: 'M24 34C12 32 6 21 9 11c4-4 9-6 15-6s11 2 15 6c3 10-3 21-15 23Z',
  },
  jinqianke: { line: coin(24, 14, 9) + coin(14, 33, 9) + coin(34, 33, 9), wash: circle(24, 14, 9) },
  xiaocheng: {
    ...palaces,
    fine: 'M18 6v36M30 6v36M6 18h12M30 18h12M6 30h12M30 30h12',
    dot:
      box(19, 18, 10, 2.4, 0.6) +
      box(19, 22.8, 4, 2.4, 0.6) +
      box(25, 22.8, 4, 2.4, 0.6) +
      box(19, 27.6, 10, 2.4, 0.6),
  },
  zhuge: {
    line: `M13 19h22l-2 24H15ZM18 19L12 6M24 19V5M30 19l6-13`,
    fine: 'M20 27h8M24 27v9',
    wash: 'M13 19h22l-2 24H15Z',
  },

  // Qimen
  qimen: { ...palaces, wash: 'M18 6h12v12h12v12H30v12H18V30H6V18h12Z', dot: box(20.5, 20.5, 7, 7, 1) },
  yinqimen: {
    ...palaces,
    wash: box(18, 18, 12, 12, 0),
    dot: 'M25.5 19.5a5 5 0 1 0 3 7.5 4.5 4.5 0 0 1-3-7.5Z',
  },
  feigong: {
    ...palaces,
    fine: `${palaces.fine}`,
    dot: circle(24, 24, 3),
    wash: box(30, 30, 12, 12, 2) + box(30, 18, 12, 12, 0),
  },
  'qimen-chuanren': {
    line: circle(24, 24, 19) + box(14, 14, 20, 20, 1),
    fine: `M20.7 14v20M27.3 14v20M14 20.7h20M14 27.3h20${rays(4, 14.5, 19)}`,
    wash: box(14, 14, 20, 20, 1),
  },
  'shanxiang-qimen': {
    line: 'M5 30L17 9l8 13 4-6 14 14ZM24 43v-6M24 36l-4 4M24 36l4 4',
    wash: 'M5 30L17 9l8 13 4-6 14 14Z',
    fine: 'M5 36h11M32 36h11',
  },

  // Places
  ruler: {
    line: `${box(5, 15, 38, 18)}M12 15v9M24 15v9M36 15v9`,
    fine: 'M18 15v5M30 15v5M10 28.5h28',
    wash: box(5, 15, 38, 18),
  },
  'flying-star': {
    ...palaces,
    wash: box(18, 18, 12, 12, 0),
    dot:
      'M24 17.5l1.8 4.7 4.7 1.8-4.7 1.8L24 30.5l-1.8-4.7-4.7-1.8 4.7-1.8Z' +
      circle(12, 12, 1.8) +
      circle(36, 12, 1.8) +
      circle(12, 36, 1.8) +
      circle(36, 36, 1.8),
  },
  bazhai: {
    line: 'M16 5h16l11 11v16L32 43H16L5 32V16ZM15 23l9-8 9 8v10H15Z',
    fine: 'M24 5v6M24 37v6M5 24h6M37 24h6',
    wash: 'M15 23l9-8 9 8v10H15Z',
  },
  fengshui: {
    line: 'M5 28L16 9l8 13 5-7 14 13M5 35c3.2-3 6.3-3 9.5 0s6.3 3 9.5 0 6.3-3 9.5 0 6.3 3 9.5 0',
    fine: 'M9 42c2.5-2 5-2 7.5 0s5 2 7.5 0 5-2 7.5 0 5 2 7.5 0',
    wash: 'M5 28L16 9l8 13 5-7 14 13Z',
  },
  'direction-map': {
    line: `${circle(24, 24, 19)}M24 11l6 13-6 13-6-13Z`,
    fine: rays(8, 16, 19),
    wash: circle(24, 24, 19),
    dot: 'M24 11l6 13H18Z',
  },

  // Names and words
  naming: {
    line: 'M40 5l3 3-17 20-6 3 2-7ZM6 41c5-6 10-6 14-2s9 3 14-2',
    fine: 'M36 9l4 4',
    wash: 'M40 5l3 3-17 20-6 3 2-7Z',
  },
  'name-analysis': {
    line: `M33 15V8a3 3 0 0 0-3-3H10a3 3 0 0 0-3 3v30a3 3 0 0 0 3 3h9${circle(30, 29, 9)}M36.5 35.5L43 42`,
    fine: 'M13 13h14M13 20h7M13 27h4',
    wash: circle(30, 29, 9),
  },
  'phone-analysis': {
    line: box(11, 4, 26, 40, 4),
    fine: 'M20 9h8',
    wash: box(11, 4, 26, 40, 4),
    dot: [17.5, 24, 30.5].flatMap((x) => [18, 25, 32].map((y) => circle(x, y, 1.9))).join(''),
  },
  dictionary: {
    line: `M9 8a3 3 0 0 1 3-3h27v38H12a3 3 0 0 1-3-3ZM9 38a3 3 0 0 1 3-3h27`,
    fine: `${box(17, 11, 16, 18, 1)}M25 11v18M17 20h16`,
    wash: box(17, 11, 16, 18, 1),
  },
  'char-filter': {
    line: `${box(6, 5, 36, 16)}M12 27h24l-9 9v7l-6-3v-4Z`,
    fine: 'M18 5v16M30 5v16',
    wash: box(18, 5, 12, 16, 0),
  },

  // Calendar
  'solar-terms': {
    line: circle(24, 24, 8) + rays(12, 13, 18.5),
    wash: circle(24, 24, 8),
    fine: 'M24 16a4 4 0 0 1 0 8 4 4 0 0 0 0 8',
  },
  'health-calendar': {
    line: `${box(6, 9, 36, 33)}M6 18h36M15 5v8M33 5v8`,
    wash: box(6, 9, 36, 9, 3),
    dot: 'M24 37s-7-4-7-9a3.7 3.7 0 0 1 7-1.6A3.7 3.7 0 0 1 31 28c0 5-7 9-7 9Z',
  },

  // Health
  tongue: {
    line: 'M5 18c5-7 13-9 19-5 6-4 14-2 19 5-2 2-5 3-8 3v9a11 13 0 0 1-22 0v-9c-3 0-6-1-8-3Z',
    fine: 'M24 22v12M13 21h22',
    wash: 'M13 21h22v9a11 13 0 0 1-22 0Z',
  },
  face: {
    line: 'M24 5c11 0 15 7 15 17 0 12-7 21-15 21S9 34 9 22C9 12 13 5 24 5ZM15.5 22h5M27.5 22h5M20 35c2.5 1.8 5.5 1.8 8 0M24 22v6.5',
    fine: 'M11 15.5h26',
    wash: 'M11 15.5C13 8 17 5 24 5s11 3 13 10.5Z',
  },
  pulse: {
    line: 'M4 25h9l4.5-13L25 37l6-18 3 6h10',
    fine: 'M4 25h40',
    wash: circle(24, 24, 19),
  },
  constitution: {
    line: `${circle(24, 10, 5.5)}M24 19c-7 0-11 3-11 10v4h5l1.5 10h9L30 33h5v-4c0-7-4-10-11-10Z`,
    wash: 'M24 19c-7 0-11 3-11 10v4h5l1.5 10H24Z',
  },
  acupoint: {
    line: `${circle(24, 10, 5.5)}M9 43V31c0-8 5-12 15-12s15 4 15 12v12`,
    fine: 'M24 19v24M16 30v13M32 30v13',
    wash: 'M9 43V31c0-8 5-12 15-12s15 4 15 12v12Z',
    dot: circle(24, 26, 2.3) + circle(24, 35, 2.3) + circle(16, 31, 1.8) + circle(32, 31, 1.8),
  },
  meridian: {
    line: 'M14 43c0-13 20-10 20-21S16 16 16 5',
    fine: 'M21 43c0-8 20-9 20-21S23 11 23 5M7 43c0-17 20-12 20-21S9 20 9 5',
    dot: circle(17.5, 33, 2.8) + circle(33.5, 23, 2.8) + circle(18.5, 11.5, 2.8),
  },
  herb: {
    line: `M24 43V13${leafLeft}${leafRight}M24 13c-4-3-4-6 0-9 4 3 4 6 0 9Z`,
    wash: leafLeft + leafRight,
    fine: 'M14 25l10 8M34 16l-10 9',
  },
  prescription: {
    line: 'M6 21h36c0 9-4 15-11 17v4H17v-4C10 36 6 30 6 21ZM27 17L37 5',
    wash: 'M6 21h36c0 9-4 15-11 17H17C10 36 6 30 6 21Z',
    fine: 'M13 26c1 4 3 6 6 7',
  },
  syndrome: {
    line: `${circle(24, 10, 5) + circle(10, 37, 5) + circle(24, 37, 5) + circle(38, 37, 5)}M24 15v17M10 32v-4a4 4 0 0 1 4-4h20a4 4 0 0 1 4 4v4`,
    wash: circle(24, 10, 5),
    dot: circle(24, 37, 2),
  },
  'five-elements': {
    line: [
      [24, 9],
      [39.2, 20.1],
      [33.4, 37.9],
      [14.6, 37.9],
      [8.8, 20.1],
    ]
      .map(([x, y]) => circle(x, y, 5))
      .join(''),
    fine: 'M24 14l7.5 19M24 14l-7.5 19M13.5 22l16 13M34.5 22l-16 13M14 20h20',
    wash: circle(24, 9, 5),
  },
  'food-therapy': {
    line: 'M5 23h38c0 10-6 16-13 18H18C11 39 5 33 5 23ZM17 16c-3-4 3-6 0-11M31 16c-3-4 3-6 0-11',
    fine: 'M24 17c-3-4 3-6 0-11',
    wash: 'M5 23h38c0 10-6 16-13 18H18C11 39 5 33 5 23Z',
  },
  wuyun: {
    line: 'M24 4l17.3 10v20L24 44 6.7 34V14Z',
    fine: 'M24 12l11.4 8.3L31 33.7H17l-4.4-13.4Z',
    wash: 'M24 12l11.4 8.3L31 33.7H17l-4.4-13.4Z',
    dot: circle(24, 24, 2.8),
  },
  ziwu: {
    line: `${circle(24, 24, 19)}M24 12v12l8 5`,
    fine: rays(12, 15.5, 19),
    wash: 'M24 5a19 19 0 0 1 0 38 9.5 9.5 0 0 1 0-19 9.5 9.5 0 0 0 0-19Z',
  },
  lingguibafa: {
    line: `${circle(24, 26, 13)}M20.5 13.5c-1-5 1-8.5 3.5-8.5s4.5 3.5 3.5 8.5M14 17.5L9 14M34 17.5l5-3.5M14 34.5L9 39M34 34.5l5 4.5M24 39v4`,
    fine: 'M24 19l6 3.5v7L24 33l-6-3.5v-7ZM24 19v-6M30 22.5l5-3M30 29.5l5 3M24 33v6M18 29.5l-5 3M18 22.5l-5-3',
    wash: circle(24, 26, 13),
  },
  'health-ai': {
    line: heart,
    wash: heart,
    dot: 'M24 15l2.3 6.2 6.2 2.3-6.2 2.3L24 32l-2.3-6.2-6.2-2.3 6.2-2.3Z',
  },

  // Services
  partner: {
    line: `${circle(16, 14, 6.5) + circle(33, 17, 5)}M4 41c0-9 4-14 12-14s12 5 12 14M31 28c8-1 13 4 13 13`,
    wash: 'M4 41c0-9 4-14 12-14s12 5 12 14Z' + circle(16, 14, 6.5),
  },
  'mini-program': {
    line:
      box(10, 4, 28, 40, 4) +
      box(16, 12, 6, 6, 1) +
      box(26, 12, 6, 6, 1) +
      box(16, 22, 6, 6, 1) +
      box(26, 22, 6, 6, 1),
    fine: 'M20 37h8',
    wash: box(26, 22, 6, 6, 1),
  },
  'vip-service': {
    line: 'M6 14l9.5 8L24 8l8.5 14 9.5-8-4 25H10Z',
    fine: 'M11 33h26',
    wash: 'M6 14l9.5 8L24 8l8.5 14 9.5-8-4 25H10Z',
    dot: circle(24, 27, 2.4),
  },
  'customer-service': {
    line: `M8 27v-4a16 16 0 0 1 32 0v4${box(5, 26, 8, 11) + box(35, 26, 8, 11)}M39 37c0 4-4 6-11 6`,
    wash: box(5, 26, 8, 11) + box(35, 26, 8, 11),
    dot: circle(26, 43, 2.4),
  },
  master: {
    line: `M16 15v3a8 8 0 0 0 16 0v-3M11 13l13-8 13 8-13 4ZM7 43c0-9 6-14 17-14s17 5 17 14`,
    fine: 'M18 30l6 8 6-8',
    wash: 'M11 13l13-8 13 8-13 4Z',
  },
  classic: {
    line: `${box(9, 5, 30, 38)}M17 5v38`,
    fine: 'M9 13h8M9 21h8M9 29h8M9 37h8',
    wash: box(26, 10, 8, 17, 1),
    dot: 'M29 13h2v11h-2Z',
  },
  report: {
    line: `${box(8, 5, 32, 38)}M15 29l6-7 5 4 7-9`,
    fine: 'M15 12h9M15 36h9',
    wash: box(8, 5, 32, 38),
    dot: box(29, 32, 6, 6, 1),
  },
  study: {
    line: 'M24 13C19 8 12 7 5 7v30c7 0 14 1 19 6 5-5 12-6 19-6V7c-7 0-14 1-19 6Zv30',
    fine: 'M11 15c3 0 5.5 1 8 2.5M11 22c3 0 5.5 1 8 2.5M37 15c-3 0-5.5 1-8 2.5M37 22c-3 0-5.5 1-8 2.5',
    wash: 'M24 13c5-5 12-6 19-6v30c-7 0-14 1-19 6Z',
  },
}
