import {
  box,
  captions,
  chance,
  disc,
  during,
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

const readStrokes = async (character) =>
  (await fetch(`/node_modules/hanzi-writer-data/${character}.json`)).json()
const [yong, fu, xin] = await Promise.all([...'永福心'].map(readStrokes))

/** The brush follows the middle of each stroke, inside its outline. */
function write({ strokes, medians }, share, x, y, size) {
  within({ x: x - size / 2, y: y + size * 0.38 }, () => {
    pen.scale(size / 1024, -size / 1024)
    for (const [index, outline] of strokes.entries()) {
      const done = during(share * strokes.length, index, 0.85)
      const points = medians[index]
      const length = points
        .slice(1)
        .reduce((sum, [x, y], at) => sum + Math.hypot(x - points[at][0], y - points[at][1]), 0)
      shape(outline, done < 1 ? '#00000014' : ink)
      if (done === 0 || done === 1) continue
      within({}, () => {
        pen.clip(new Path2D(outline))
        pen.setLineDash([length * done, 9999])
        shape(`M${points.join('L')}`, ink, 150)
      })
    }
  })
}

function practiceSheet(lines) {
  box(52, 128, 256, 256, paper)
  shape('M62 138H298V374H62Z', red, 1.5)
  within({ alpha: 0.4 }, () => {
    pen.setLineDash([4, 4])
    shape(lines, red, 0.8)
  })
}

export function eightStrokes(time) {
  ground('#5a4c40', '#2a221d')
  practiceSheet('M62 256H298M180 138V374M62 138L298 374M298 138L62 374')
  write(yong, time / 10, 180, 256, 226)
  words('永字八法', 180, 96, 20, gold)
  const starts = [0, 2, 2.5, 3.3, 4, 4.6, 6, 8]
  for (const [index, name] of [...'侧勒努趯策掠啄磔'].entries())
    words(name, 72 + index * 28, 412, 19, paper, 0.2 + 0.8 * during(time, starts[index]))
}

export function heart(time) {
  ground('#4d5d52', '#232c27')
  practiceSheet('M62 217H298M62 295H298M141 138V374M219 138V374')
  write(xin, time / 10, 180, 256, 226)
  captions(time, ['左点向外，先立住', '卧钩如舟，缓缓行', '中点居高，带向右', '末点回望，三点相呼'])
}

export function blessing(time) {
  ground('#4a2a22', '#1f1311')
  within({ x: 180, y: 275, turn: Math.PI / 4 }, () => {
    box(-102, -102, 204, 204, '#bf352d')
    shape('M-94-94H94V94H-94Z', gold, 1)
    times(90, (fleck) => box(chance(fleck) * 184 - 92, chance(fleck + 99) * 184 - 92, 1.8, 1.2, gold))
  })
  write(fu, time / 10.5, 180, 275, 150)
  captions(time, ['示旁写窄，让出右边', '横与口，收紧', '田字放宽，托住全字'])
}

export function morningWay(time) {
  ground('#3d4a5c', '#1b212b')
  box(64, 78, 232, 360, paper)
  shape('M74 88H286V428H74ZM144 88V428M216 88V428', '#c8403c70', 1)
  upright('子曰朝闻道', 251, 126, 44, ink, during(time, -0.4, 3.4))
  upright('夕死可矣', 180, 126, 44, ink, during(time, 3.2, 3))
  within({}, () => {
    pen.setLineDash([190 * during(time, 6.6, 0.8), 999])
    if (time > 6.6) disc(251, 285, 29, red, 2.5)
  })
  upright('闻不止于耳听', 122, 112, 17, red, during(time, 7.4, 1.5))
  upright('是知而有得于心', 97, 112, 17, red, during(time, 9, 1.5))
  words('论语·里仁', 109, 410, 11, ink)
}

export function climbing(time) {
  ground('#8a6238', '#2e2119', 240, 150)
  shape('M0 430Q60 370 120 420T250 400T360 420V640H0Z', '#3a2a1e')
  times(7, (wave) =>
    shape(`M${((time * 14 + wave * 97) % 460) - 90} ${462 + wave * 18}q22-7 44 0t44 0`, '#dcc08a40', 1),
  )
  times(26, (leaf) => {
    const [x, y] = [
      chance(leaf) * 400 - 20 * Math.sin(time + leaf),
      (chance(leaf + 50) * 640 + time * 34) % 640,
    ]
    within({ x, y, turn: time + leaf, alpha: 0.5 }, () => shape('M-6 0Q0-6 6 0Q0 6-6 0', '#e09a45'))
  })
  words('登高 · 杜甫', 180, 100, 20, gold)
  const lines =
    '风急天高猿啸哀 渚清沙白鸟飞回 无边落木萧萧下 不尽长江滚滚来 万里悲秋常作客 百年多病独登台 艰难苦恨繁霜鬓 潦倒新停浊酒杯'
  for (const [index, line] of lines.split(' ').entries())
    upright(line, 296 - index * 33, 152, 24, paper, during(time, index * 1.3 - 0.2, 1.2))
}

export function dawnTemple(time) {
  ground('#27324a', '#10141f')
  within({ alpha: during(time, 0, 11) }, () => ground('#d9a877', '#3a4660', 110, 330))
  disc(110, 350 - time * 7, 26, '#f6dfb5')
  shape('M0 340Q50 280 110 335T240 310T360 330V640H0Z', '#323a4d')
  shape('M0 420Q120 370 220 400T360 390V640H0Z', '#181c27')
  shape(
    'M70 352Q112 346 128 320H212Q228 346 270 352L244 364V410H96V364ZM112 304Q146 298 170 272Q194 298 228 304L206 312V322H134V312Z',
    '#181c27',
  )
  times(3, (pane) =>
    box(132 + pane * 28, 370, 20, 26, `rgb(240 190 110 / ${0.8 + 0.15 * Math.sin(time * 4 + pane)})`),
  )
  times(4, (bird) =>
    shape(`M${time * 16 + bird * 17} ${230 - time * 5 + chance(bird) * 30}q4-4 7 1q3-5 7-1`, '#181c27', 1.2),
  )
  upright('色不异空', 288, 100, 26, paper, during(time, 0, 4))
  upright('空不异色', 250, 130, 26, paper, during(time, 4.5, 4))
}
