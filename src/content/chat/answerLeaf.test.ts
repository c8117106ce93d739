import { expect, test } from 'vitest'
import { shapeAnswerText } from './answerLeaf'

test('a leaf has a lead and points, without their markup', () =>
  expect(shapeAnswerText('## **结论**\n\n1. 一\n② 二\n- 三\n四\n五')).toMatchObject({
    lead: '结论',
    points: ['一', '二', '三', '四'],
    hasMore: false,
  }))

test.each([
  ['1. 先读《学而》', '先读《学而》'],
  ['12、收笔', '收笔'],
  ['- 3) 磨墨', '磨墨'],
  ['2：藏锋', '藏锋'],
  ['③ 回锋', '回锋'],
  ['1. 3.5 克朱砂', '3.5 克朱砂'],
  ['3.5 克朱砂调匀即可', '3.5 克朱砂调匀即可'],
  ['23:00—1:00 为子时', '23:00—1:00 为子时'],
  ['23：00 换日', '23：00 换日'],
  ['1949 年以前的时刻要另外校正', '1949 年以前的时刻要另外校正'],
  ['3 天换一次水', '3 天换一次水'],
  ['1076. 苏轼在密州', '1076. 苏轼在密州'],
])('of %j a leaf shows %j', (line, shown) => expect(shapeAnswerText(line).lead).toBe(shown))
