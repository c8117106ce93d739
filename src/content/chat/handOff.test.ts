import { expect, test } from 'vitest'
import type { AgentThemeKey } from '@/content/agents/agentThemes'
import { routeQuestionToAgent } from './handOff'

test.each<[question: string, key: AgentThemeKey, name: string, glyph: string | undefined]>([
  ['  ', 'GUIDE', '', undefined],
  ['今年流年如何', 'YIJING_STUDY', '易经卦象研习官', '盘'],
  ['学习流年的原理', 'GUIDE', '', undefined],
  ['1990-5-3 早上8点', 'GUIDE', '', '盘'],
  ['1990年5月3日\n男', 'GUIDE', '', undefined],
  ['孩子多大开始学国学', 'GUIDE', '', '童'],
  ['学习规划和梅花易数学习', 'GUIDE', '', '学'],
  ['这个典故的出处', 'CLASSICS_READING', '古籍句读助手', undefined],
  ['这个典故的出处', 'CLASSICS_READING', '平台客服', '典'],
  ['这个典故的出处', 'POETRY_ART', '典故溯源官', undefined],
  ['诗词里的典故', 'POETRY_ART', '', undefined],
])('%j, asked of %s %s, goes to %s', (question, key, name, glyph) =>
  expect(routeQuestionToAgent(question, key, name)?.glyph).toBe(glyph),
)

test('a question that is handed on cannot add to the address', () =>
  expect(routeQuestionToAgent(' 平仄?&id=1 ')?.route).toMatch(/002&q=%E5%B9%B3%E4%BB%84%3F%26id%3D1$/))
