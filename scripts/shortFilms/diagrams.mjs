import {
  around,
  box,
  captions,
  disc,
  during,
  eased,
  fullTurn,
  gold,
  ground,
  ink,
  paper,
  pen,
  red,
  shape,
  times,
  upright,
  within,
  words,
} from './pen.mjs'

export function compass(time) {
  ground('#5a2f26', '#241311')
  box(44, 134, 272, 272, '#7d2a22')
  const groups = ['子丑寅卯辰巳午未申酉戌亥', '甲乙丙丁庚辛壬癸', '乾坤艮巽']
  const lit = groups[Math.floor(time / 3)] ?? ''
  within({ x: 180, y: 270, turn: Math.PI + 1.4 * (1 - eased(during(time, 0, 9))) }, () => {
    disc(0, 0, 130, gold)
    disc(0, 0, 92, ink)
    for (const radius of [124, 56]) disc(0, 0, radius, radius > 100 ? ink : gold, 1)
    for (const [index, name] of [...'子癸丑艮寅甲卯乙辰巽巳丙午丁未坤申庚酉辛戌乾亥壬'].entries())
      within({ turn: (index * fullTurn) / 24 }, () => {
        if (lit.includes(name)) disc(0, -108, 13, red)
        words(name, 0, -108, 17, lit.includes(name) ? paper : ink)
      })
    for (const [index, name] of [...'坎艮震巽离坤兑乾'].entries())
      within({ turn: (index * fullTurn) / 8 }, () => words(name, 0, -74, 18, gold))
  })
  disc(180, 270, 36, paper)
  within({ x: 180, y: 270, turn: Math.sin(time * 4) * Math.exp(-time / 3) }, () => {
    shape('M-4 0L0-30L4 0Z', red)
    shape('M-4 0L0 30L4 0Z', ink)
  })
  shape('M44 270H316M180 134V406', '#c8403c90', 0.7)
  captions(time, ['十二地支', '八干：戊己居中，不用', '四维：乾坤艮巽', '每山十五度，正好一圈'])
}

export function sixUnions(time) {
  ground('#35584e', '#162622')
  const skin = '#e8d2b0'
  shape('M126 330V178M172 330V152M218 330V166M262 335V196M140 400L68 316', skin, 41)
  shape('M106 310H282Q288 410 246 450V500H140V450Q106 420 106 310', skin)
  const places = {
    子: [218, 306],
    丑: [172, 306],
    寅: [126, 306],
    卯: [126, 266],
    辰: [126, 226],
    巳: [126, 186],
    午: [172, 158],
    未: [218, 170],
    申: [262, 200],
    酉: [262, 236],
    戌: [262, 272],
    亥: [262, 308],
  }
  const pairs = ['子丑', '寅亥', '卯戌', '辰酉', '巳申', '午未']
  for (const [index, [one, other]] of pairs.entries()) {
    const [[x, y], [toX, toY]] = [places[one], places[other]]
    const share = during(time, index * 2, 1)
    const bow = index === 1 ? 50 : 0
    within({ alpha: share }, () =>
      shape(`M${x} ${y}Q${(x + toX) / 2} ${(y + toY) / 2 + bow} ${toX} ${toY}`, red, 2),
    )
  }
  for (const [name, [x, y]] of Object.entries(places)) {
    const isLit = pairs[Math.floor(time / 2)].includes(name)
    disc(x, y, 15, isLit ? red : paper)
    words(name, x, y, 18, isLit ? paper : ink)
  }
  captions(
    time,
    pairs.map((pair) => `${pair}相合`),
  )
}

export function threeCoins(time) {
  ground('#34495e', '#151e28')
  const sums = [7, 7, 7, 8, 8, 8]
  const toss = Math.min(5, Math.floor(time / 1.6))
  const flight = during(time, toss * 1.6, 0.9)
  times(3, (coin) =>
    within({ x: 104 + coin * 72, y: 392 - 44 * Math.sin(flight * Math.PI) }, () => {
      pen.scale(1, Math.cos(flight * fullTurn * (1 + (coin % 2))))
      disc(0, 0, 29, '#c9a45e')
      disc(0, 0, 25, '#80622a', 1)
      box(-6, -6, 12, 12, '#22303e')
      const showsBack = (coin + toss) % 3 < sums[toss] - 6
      const marks = [
        ['乾', 0, -15],
        ['隆', 0, 16],
        ['通', 15, 0],
        ['宝', -15, 0],
      ]
      if (!showsBack) for (const [character, x, y] of marks) words(character, x, y, 12, ink)
    }),
  )
  for (const [index, sum] of sums.entries()) {
    const y = 296 - index * 30
    within({ alpha: 0.08 + 0.92 * during(time, index * 1.6 + 0.9, 0.4) }, () => {
      for (const x of [110, 190]) box(x, y, 60, 16, paper)
      if (sum === 7) box(169, y, 22, 16, paper)
      words(sum === 7 ? '七' : '八', 86, y + 8, 15, gold)
    })
  }
  upright('地天泰', 282, 164, 26, gold, during(time, 9.4, 1))
  captions(time, ['字为二，背为三', '自下而上，掷六次', '坤上乾下：小往大来'])
}

export function kitchen(time) {
  ground('#5b6650', '#272d22')
  box(52, 128, 256, 290, paper)
  shape('M146 396H70V146H290V396H214', ink, 5)
  box(74, 150, 212, 52, '#d9cbaa')
  for (const x of [158, 202]) {
    disc(x, 176, 16, ink, 2)
    disc(x, 176, 8 + Math.sin(time * 9) * 3 * (1 - during(time, 4, 2)), red)
  }
  words('灶', 110, 176, 18, ink)
  words('门', 180, 398, 18, ink)
  const curtain = eased(during(time, 4, 1.5))
  within({}, () => {
    Object.assign(pen, { lineDashOffset: -time * 30 }).setLineDash([8, 9])
    for (const x of [160, 180, 200])
      shape(`M${x} 380Q${x} 340 ${x + (x - 180) * curtain * 2} ${212 + curtain * 128}`, '#5b86a8', 2)
  })
  if (curtain) shape(`M140 326${'q5-7 10 0t10 0'.repeat(Math.ceil(curtain * 4))}`, '#2c5f8a', 5)
  times(7, (leaf) =>
    disc(...around(252, 356, 12, leaf * 0.9), 10 * during(time, 8 + leaf * 0.15), '#3a7350c0'),
  )
  captions(time, ['门风直吹，火便不稳', '挂一扇半帘，挡风', '添一盆绿植，缓一缓视线'])
}

export function bookLeaf(time) {
  ground('#4f4436', '#211c16')
  box(40, 130, 280, 290, '#eadbb8')
  shape('M50 152H310V406H50Z', ink, 2.5)
  for (const x of [78, 106, 134, 162, 198, 226, 254, 282]) shape(`M${x} 152V406`, ink, 0.6)
  const columns = [
    '子曰学而时习之不亦说',
    '乎有朋自远方来不亦乐',
    '乎人不知而不愠不亦君',
    '子乎有子曰其为人也孝',
    '弟而好犯上者鲜矣不好',
    '犯上而好作乱者未之有',
    '也君子务本本立而道生',
    '孝弟也者其为仁之本与',
  ]
  for (const [index, column] of columns.entries())
    upright(column, 296 - index * 28 - (index > 3 ? 36 : 0), 170, 20, '#2b252199')
  box(176, 152, 8, 46, ink)
  shape('M162 202H198V226L180 214L162 226Z', ink)
  upright('论语卷一', 180, 244, 15, ink)
  words('一', 180, 340, 15, ink)
  upright('王成', 180, 378, 11, ink)
  const stops = [176, 213, 272, 384]
  const step = Math.floor(time / 3)
  const from = stops[step - 1] ?? stops[0]
  disc(180, from + (stops[step] - from) * eased(during(time, step * 3)), step === 2 ? 42 : 27, red, 2.5)
  captions(time, ['象鼻：印黑的叫黑口', '鱼尾：对折书叶的准星', '书名与卷次', '最下面，是刻工的名字'])
}
