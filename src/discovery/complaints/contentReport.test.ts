import { expect, test } from 'vitest'
import { composeReason, describeResult, parseReason } from './contentReport'

test.each([
  [composeReason('垃圾广告', ' 第一行\n第二行 ', ['/a.png', '/b.png']), '垃圾广告', '第一行\n第二行'],
  [composeReason('欺诈行为', '', ['/a.png']), '欺诈行为', '未填写补充说明'],
  ['【侵权内容】[凭证] /a.png', '侵权内容', '未填写补充说明'],
  ['没有标签，见[凭证]二字\n[凭证] /a.png', '其他问题', '没有标签，见[凭证]二字'],
])('%j is read without its evidence', (reason, category, detail) => {
  expect(parseReason(reason)).toEqual({ category, detail })
})

test.each([
  ['PENDING', 'WARN_USER', '正在结合内容'],
  ['processed', 'WARN_USER: 已删去联系方式', '已删去联系方式'],
  ['PROCESSED', 'WARN_USER:', '已提醒相关用户整改'],
  ['PROCESSED', 'WARN_USERS', 'WARN_USERS'],
  ['PROCESSED', '', '已完成核查与处理'],
  ['DISMISSED', null, '暂不足以认定违规'],
])('%s with %j says %s', (status, result, said) => {
  expect(describeResult({ status, result })).toContain(said)
})
