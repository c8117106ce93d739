import { expect, test } from 'vitest'
import { layOutPoster } from './certificatePoster'

test.each([300, 340, 360, 375, 430])(
  'in a window of %d the code, its guide and the number stand apart',
  (window) => {
    const { height, codeTop, codeSide, guideBaseline, numberBaseline } = layOutPoster(window)
    const [cardBottom, quietZone, guideSize, numberSize, frame] = [326, 8, 10, 9, 11]
    expect(codeSide).toBeGreaterThanOrEqual(80)
    expect(codeTop - quietZone).toBeGreaterThan(cardBottom)
    expect(guideBaseline - guideSize).toBeGreaterThan(codeTop + codeSide + quietZone)
    expect(numberBaseline - numberSize).toBeGreaterThan(guideBaseline)
    expect(numberBaseline).toBeLessThan(height - frame)
  },
)
