import { expect, test } from 'vitest'
import { isGuestAllowedPath, isSandboxRoutedPath, isSandboxUseAllowed } from './endpoints'

const token = 'a'.repeat(20)

test.each<[string, { family?: boolean; sandbox?: boolean; guest?: boolean }]>([
  ['GET /courses/7', { family: true, sandbox: true, guest: true }],
  ['GET /courses/7/chapters?page=2', { family: true, sandbox: true, guest: true }],
  ['GET /courses/created', { family: true, sandbox: true }], // reads as a course of that id
  ['GET /courses/teacher/students', { family: true }],
  ['GET /circles', { family: true }],
  ['GET /circles/7', { family: true, sandbox: true, guest: true }],
  ['GET /bots', {}],
  ['GET /bots/7/usage/abc:1234', { family: true, sandbox: true, guest: true }],
  ['GET /bots/7/usage/short', { family: true }],
  ['GET /classics/lunyu/chapters/1', { guest: true }],
  ['GET /classics/manage/lunyu', {}],
  ['GET /classic/notes', { guest: true }],
  ['POST /coin/digital/purchase', { family: true, sandbox: true, guest: true }],
  ['DELETE /coin/digital/purchase', { family: true }],
  ['GET /member/statuses', {}],
  ['GET /voice/topup/packs', { family: true, sandbox: true, guest: true }],
  ['GET /voice/other', {}],
  [
    `POST /practitioner/reports/shared/${token}/recipient-request`,
    { family: true, sandbox: true, guest: true },
  ],
  ['POST /practitioner/reports/shared/short/recipient-request', { family: true }],
  ['GET /courses/%2e%2e', { family: true }],
  ['GET /courses/7/..', { family: true }],
])('%s', (call, { family = false, sandbox = false, guest = false }) => {
  const [method, address] = call.split(' ')
  expect({
    family: isSandboxRoutedPath(address),
    sandbox: isSandboxUseAllowed(address, method),
    guest: isGuestAllowedPath(address, method),
  }).toEqual({ family, sandbox, guest })
})
