import { expect, test } from 'vitest'
import { classifyAgentTheme } from './agentThemes'
import { agentThemeCopy } from './agentThemeTexts'

test.each([
  ['GUIDE', 'GUIDE'],
  [' 学习向导 ', 'GUIDE'],
  ['guide', 'CLASSICS_READING'],
  ['', 'CLASSICS_READING'],
  [undefined, 'CLASSICS_READING'],
  ['constructor', 'CLASSICS_READING'],
  ['节气写作', 'WRITING_STUDIO'],
  ['文化表达', 'WRITING_STUDIO'],
  ['学习成长', 'LEARNING_GROWTH'],
])('%j has the theme %s', (text, key) => {
  expect(classifyAgentTheme(text).key).toBe(key)
})

test('the words of a name count more than the type', () => {
  expect(agentThemeCopy({ type: 'SERVICE', name: '平台智能客服' }).theme.key).toBe('SERVICE')
  expect(agentThemeCopy({ type: 'YIJING_STUDY', name: '小砚' }).theme.key).toBe('CLASSICS_READING')
})
