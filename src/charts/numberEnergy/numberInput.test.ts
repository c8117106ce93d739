import { expect, test } from 'vitest'
import { tiyongVerdicts } from '@/charts/hexagrams/tiyong'
import { toAdvice } from './numberEnergy'
import { filterNumberInput, validateNumberInput } from './numberInput'

test.each([
  ['phone', '23800138000', '请输入 11 位手机号'],
  ['phone', '1380013800', '请输入 11 位手机号'],
  ['birth', '1990520', '请输入 8 位出生日期，如 19900520'],
  ['birth', '19901301', '日期不合法，请检查月份与日期'],
  ['birth', '19900100', '日期不合法，请检查月份与日期'],
  ['birth', '19900231', undefined],
  ['plate', '京ABCDE1', '至少需要 2 位数字'],
  ['custom', '000', '数字不能全为 0，请输入包含 1–9 的数字'],
] as const)('%s %s: %s', (kind, text, error) => {
  expect(validateNumberInput(kind, text).error).toBe(error)
})

test('what is pasted is cleaned before it is cut', () => {
  expect(filterNumberInput('phone', '138 0013 8000 转 9')).toBe('13800138000')
  expect(filterNumberInput('plate', ' 京A·123-456')).toBe('京A·12345')
})

test.each([
  ['体生用', '体卦生用卦，耗泄之象，付出多而收获少，恐有破费损耗，谋事费力难成。'],
  ['用克体', '用卦克体卦，事多阻逆，所求难成，宜稳扎稳打、谋定后动。'],
  ['比和', '体用比和，事顺利，同心同德，所求遂意，诸事和合可成。'],
])('the advice on %s is still a sentence', (relation, advice) => {
  expect(toAdvice(tiyongVerdicts[relation].text)).toBe(advice)
})
