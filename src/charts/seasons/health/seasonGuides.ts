import type { Season } from '@/charts/seasons/terms/seasonPalette'

interface Guide {
  title: string
  /** The first is quoted on posters, where it must fit one line. */
  items: string[]
}

export const seasonExerciseGuide: Record<Season, Guide & { note: string }> = {
  春: {
    title: '春季 · 舒筋展体',
    items: [
      '晨起缓步，边走边舒展双臂',
      '八段锦「攒拳怒目增气力」',
      '放风筝，借机抬头远望',
      '侧身拉伸两胁，左右各八次',
    ],
    note: '春应肝而主筋，动作求舒展不求猛，微微见汗便收。',
  },
  夏: {
    title: '夏季 · 早晚轻动',
    items: [
      '趁清晨凉爽打一趟太极拳',
      '八段锦「摇头摆尾去心火」',
      '傍晚游泳，入水前先热身',
      '晚饭后到树荫或水边散步',
    ],
    note: '夏应心，汗为心之液，出些汗无妨，却不可大汗淋漓而不补水。',
  },
  秋: {
    title: '秋季 · 调息敛气',
    items: [
      '择晴日登高，放慢呼吸',
      '八段锦「左右开弓似射雕」',
      '腹式呼吸，呼比吸长一些',
      '匀速慢跑，以能交谈为度',
    ],
    note: '秋应肺，宜收不宜散，运动量比夏天略减，身热而汗未多时就停。',
  },
  冬: {
    title: '冬季 · 护阳固本',
    items: [
      '日出之后快走，暖身即止',
      '八段锦「两手攀足固肾腰」',
      '风雪天在室内站桩十分钟',
      '睡前搓热双手，按摩腰眼与脚心',
    ],
    note: '冬应肾，贵在闭藏，热身要久，用力要小，尽量不让汗湿了衣裳。',
  },
}

export const seasonMoodGuide: Record<Season, Guide> = {
  春: { title: '春 · 疏怀戒怒', items: ['少责备，多成全', '约朋友出门看花', '动气时先走开片刻'] },
  夏: { title: '夏 · 静心除烦', items: ['午后静坐，心静自凉', '要紧事放在早上办', '听一支慢曲子'] },
  秋: { title: '秋 · 安神远悲', items: ['数一数今年的收获', '给远方的人写封信', '黄昏不独坐太久'] },
  冬: { title: '冬 · 藏志养神', items: ['少些应酬，围炉读书', '天晴就去见见阳光', '大计划留到开春'] },
}
