import {
  around,
  box,
  captions,
  chance,
  disc,
  during,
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

export function inkInWater(time) {
  ground('#dfe6e2', '#55696c')
  shape('M0 150Q90 144 180 150T360 150', '#ffffff90', 1.5)
  if (time < 1) disc(170, 60 + 90 * time ** 2, 6, ink)
  const spread = Math.sqrt(during(time, 1, 11))
  times(spread ? 9 : 0, (thread) =>
    times(70, (step) => {
      const way = (step / 70) * spread
      const curl = Math.sin(way * (7 + chance(thread) * 8) + thread + time * 0.25)
      const x = 170 + way * ((thread - 4) * 22 + curl * 36)
      disc(
        x,
        152 + way * (170 + chance(thread + 9) * 160),
        1.5 + way ** 2 * 26,
        `rgb(20 24 28 / ${0.12 - way * 0.09})`,
      )
    }),
  )
  captions(time, ['一滴松烟墨', '先沉，再散', '墨分五色，都是水的事'], ink)
}

export function whiskedTea(time) {
  ground('#5a4630', '#221a12')
  disc(186, 280, 128, '#00000050')
  disc(180, 270, 126, '#1b1715')
  times(160, (hair) =>
    shape(
      `M${around(180, 270, 100, hair * 0.0393)}L${around(180, 270, 110 + chance(hair) * 15, hair * 0.0393)}`,
      '#b07c3e90',
      0.7,
    ),
  )
  disc(180, 270, 100, '#7d8f45')
  const foam = during(time, 0, 10)
  within({ alpha: foam }, () => disc(180, 270, 100, '#eef0d8'))
  times(220 * foam, (bubble) =>
    disc(
      ...around(180, 270, Math.sqrt(chance(bubble)) * 94, bubble + Math.min(time, 10) * 0.3),
      1 + chance(bubble + 7) * 3,
      '#ffffffb0',
    ),
  )
  within({ x: 180 + 34 * Math.sin(time * 11), y: 268, turn: 0.7, alpha: 1 - during(time, 9.6) }, () => {
    times(17, (tine) => shape(`M0-70Q${(tine - 8) * 5} -30 ${(tine - 8) * 3.4} 10`, gold, 1))
    box(-8, -140, 16, 76, '#c9a96e')
  })
  captions(time, ['先调膏，再注汤', '手轻筅重，指绕腕旋', '乳雾汹涌，谓之咬盏'])
}

export function rainZither(time) {
  ground('#4a4436', '#11161f', 96, 300)
  box(150, 84, 150, 170, '#1b2638')
  times(46, (drop) =>
    shape(
      `M${156 + chance(drop) * 140} ${86 + ((chance(drop + 70) * 152 + time * 150) % 152)}l-3 14`,
      '#9db4cc80',
      1,
    ),
  )
  shape('M150 84H300V254H150ZM225 84V254M150 169H300', '#0d0f14', 5)
  shape('M72 300H112L102 310H96V346H108V352H76V346H88V310H82Z', '#0d0f14')
  shape(`M92 298Q80 286 ${92 + Math.sin(time * 6) * 2.5} 266Q104 286 92 298`, '#f5c46e')
  shape('M40 378L236 370Q244 378 254 370H312V432H254Q244 424 236 432L40 422Z', '#3d2018')
  const plucked = Math.floor(time / 1.1)
  times(7, (string) => {
    const swing =
      Math.floor(chance(plucked) * 7) === string ? 9 * Math.sin(time * 40) * (1 - (time / 1.1 - plucked)) : 0
    shape(`M42 ${386 + string * 4.6}Q170 ${383 + string * 6 + swing} 298 ${379 + string * 7.4}`, gold, 0.8)
  })
  upright('良宵引', 88, 110, 30, paper, during(time, -0.5, 4))
}

export function plumCalendar(time) {
  ground('#4a5a5c', '#263238')
  box(52, 76, 256, 376, '#cfc2a4')
  box(60, 86, 240, 356, paper)
  shape(
    'M60 420L104 384L128 352L124 316L150 270L160 214L186 160L190 112L180 160L150 212L138 266L110 312L110 348L60 396Z',
    '#5c5148',
  )
  shape(
    'M120 336L176 326L214 284L232 232M116 314L92 280M142 262L104 220L92 170M152 220L130 170L128 124M100 380L170 392L240 366M176 180L214 184',
    ink,
    3,
  )
  const blossoms = [
    [176, 390],
    [246, 362],
    [200, 304],
    [90, 276],
    [232, 236],
    [152, 250],
    [94, 190],
    [208, 180],
    [130, 132],
  ]
  for (const [index, [x, y]] of blossoms.entries()) {
    times(9, (petal) => {
      const place = around(x, y, 14, (petal * fullTurn) / 9 + index)
      disc(...place, 6, '#fbf7ec')
      within({ alpha: during(time, (index * 9 + petal) * 0.14, 0.2) }, () => disc(...place, 6, '#cf4a44'))
      disc(...place, 6, '#6b5f53', 0.6)
    })
    disc(x, y, 9, '#fbf7ec')
    disc(x, y, 4, '#c9a96e')
  }
  upright('九九消寒图', 276, 110, 17, ink)
  box(270, 212, 12, 12, red)
  words(`${'一二三四五六七八九'[Math.min(8, Math.floor(time / 1.26))]}九`, 270, 422, 16, red)
}

export function threeBoils(time) {
  ground('#4d3a30', '#15110f', 180, 400)
  times(40, (flake) =>
    disc(
      chance(flake) * 360 + Math.sin(time + flake) * 8,
      (chance(flake + 40) * 640 + time * 22) % 640,
      1.4,
      '#ffffff70',
    ),
  )
  shape('M104 372H256L242 452H118Z', '#8a4a32')
  times(6, (coal) =>
    disc(140 + coal * 16, 416 + (coal % 2) * 6, 10, `hsl(${16 + 9 * Math.sin(time * 3 + coal)} 90% 55%)`),
  )
  const heat = during(time, 0, 11)
  const pot = 'M88 220H272Q292 372 180 372Q68 372 88 220'
  within({}, () => {
    pen.clip(new Path2D(pot))
    shape(
      `M70 380${times(23, (step) => `L${70 + step * 10} ${250 + Math.sin(step + time * 7) * heat ** 3 * 9}`).join('')}V380Z`,
      '#7fa3ad70',
    )
    times(6 + heat * 54, (bubble) =>
      disc(
        96 + chance(bubble) * 168,
        370 - ((chance(bubble + 3) * 116 + time * time * 5) % 116),
        1 + heat * 6 * chance(bubble + 8),
        '#f2e9d6c0',
        1,
      ),
    )
  })
  shape(pot, gold, 3)
  times(3, (wisp) =>
    shape(
      `M${146 + wisp * 34} 208q${14 * Math.sin(time * 2 + wisp)} -18 0-36t0-36`,
      `rgb(255 255 255 / ${heat * 0.35})`,
      5,
    ),
  )
  captions(time, ['一沸：如鱼目，微有声', '二沸：缘边如涌泉连珠', '三沸：腾波鼓浪'])
}
