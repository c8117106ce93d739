import type { WallClock } from '@/charts/calendar/wallClock'

/** For tests and measurements: what the pages of each tool send for a moment. */
export const sampleBodies: Record<string, (moment: WallClock) => object> = {
  chuanren: (moment) => ({ ...moment, topic: '', ys: 'day', gr: 'auto' }),
  daliuren: (moment) => ({ ...moment, matter: '', birthYear: 1990, gender: '女', hourOffset: 0 }),
  feigong: (moment) => ({ ...moment, topic: '', m: 'number', n: 38 }),
  hepan: (moment) => ({
    scene: 'marriage',
    a: { name: '', gender: '男', ...moment },
    b: { name: '', gender: '女', year: 1992, month: 8, day: 16, hour: 10, minute: 30 },
  }),
  jinkoujue: (moment) => ({ ...moment, topic: '', dm: 'manual', dz: '卯', jm: 'jie', gs: 'A', gt: 'auto' }),
  liuyao: (moment) => ({ ...moment, methodKey: 'coin', coins: '7,8,9,6,7,8' }),
  meihua: (moment) => ({ ...moment, matter: '', mode: 'time' }),
  qimen: (moment) => ({
    ...moment,
    matter: '',
    panMethod: 'fei',
    startMethod: 'zhirun',
    useTrueSolar: false,
  }),
  qiming: ({ year, month, day, hour, minute }) => ({
    surname: '林',
    gender: '女',
    birth: `${year}-${month}-${day} ${hour}:${minute}`,
  }),
  qizheng: (moment) => ({ ...moment, gender: '男', longitude: 116.4, latitude: 39.9 }),
  shanxiang: ({ year, minute }) => ({ deg: 6 * minute, y: year }),
  taiyi: (moment) => ({ ...moment, panShi: 'hour', suanFa: 'zhijin' }),
  wuyunliuqi: ({ year }) => ({ year, now: 0 }),
  xiaochengtu: (moment) => ({ ...moment, topic: '', m: 'time', zg: 'sizheng' }),
  xiaoliuren: (moment) => ({ ...moment, school: 'daojia', numbers: null }),
  xingming: () => ({ name: '林砚秋' }),
  yinpan: (moment) => ({ ...moment, trueSolar: true, lng: 115.42 }),
  'yinpan-mingli': (moment) => ({ ...moment, name: '', gender: 'female', trueSolar: true, lng: 115.42 }),
  zhuge: () => ({ input: '天地人' }),
  'zidian-facets': () => ({}),
  'zidian-plaza': () => ({ wuxing: '水' }),
  'zidian-text': () => ({ text: '墨灯国学' }),
  ziwei: ({ year, month, day, hour, minute }) => ({
    ...{ y: year, m: month, d: day, hour, minute, gender: '女', name: '', nowYear: 2026 },
  }),
}
