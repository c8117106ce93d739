import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'
import { closeBracket, isThreeCharacters, toChineseNumeral } from './signTexts'
import { zhugeHistory } from './zhugeHistory'
import { buildZhugePath, zhugeInputPath } from './zhugeOracle'

test('the numbers of the signs in words', () => {
  expect([7, 10, 15, 20, 38, 100, 105, 110, 115, 384].map(toChineseNumeral).join(' ')).toBe(
    '七 十 十五 二十 三十八 一百 一百零五 一百一十 一百一十五 三百八十四',
  )
})

test('only three ideographs are a question, and an open bracket is closed', () => {
  const inputs = ['读书灯', '㐀书鿿', '读书', '读 书', '读书a', '读书。', '读书𠀀']
  expect(inputs.filter(isThreeCharacters)).toEqual(['读书灯', '㐀书鿿'])
  expect(['乾（初爻', '乾（初爻)'].map(closeBracket)).toEqual(['乾（初爻)', '乾（初爻)'])
})

test('a character that the dictionary lacks, or a lost call, keeps the person at the field', async () => {
  await visit(zhugeInputPath)
  const field = '安静默想你所想之事，随心而起输入三个字'
  await fill(field, ' 读书鿿 ')
  await press('开始')
  await screen.findByText('「鿿」未收入康熙字典，请换一个字')
  cutRoad('POST /paipan/engine/zhuge', 'there')
  await fill(field, '读书灯')
  await press('开始')
  await screen.findByText('网络不佳，起卦失败，请重试')
  expect(currentPagePath()).toBe(zhugeInputPath)
})

test('a refused input leads back to the form, a failure is tried again, and only a sign is kept', async () => {
  await visit(buildZhugePath('读书鿿'))
  await screen.findByRole('button', { name: '返回起卦' })
  expect(zhugeHistory.load()).toEqual([])

  cutRoad('POST /paipan/engine/zhuge', 'there')
  await visit(buildZhugePath('读书灯'))
  await press('重新推演')
  await screen.findByText('诸葛神算第二百一十六签')
  expect(zhugeHistory.load()).toMatchObject([{ input: '读书灯', signNumber: 216, luck: '中平' }])
})
