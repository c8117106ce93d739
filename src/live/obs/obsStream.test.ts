import { expect, test } from 'vitest'
import { obsFlowPhase, toObsStreamState } from './obsStream'

test.each([
  ['rtmp://a.example/push/room_7?sign=x', 'rtmp://a.example/push/', 'room_7?sign=x'],
  ['rtmp://a.example/live/room_7?sign=x', 'rtmp://a.example/live/', 'room_7?sign=x'],
  ['rtmp://a.example/live/other', '', ''],
])('%s is cut into address and key', (pushUrl, serverUrl, streamKey) => {
  expect(toObsStreamState('7', { pushUrl }, {})).toMatchObject({ serverUrl, streamKey })
})

test.each([
  ['', 'unknown', 'ready'],
  ['WAITING', 'online', 'connected'],
  ['LIVING', 'offline', 'interrupted'],
  ['REPLAY', 'online', 'ended'],
  ['CANCELLED', 'online', 'ended'],
])('a room that is "%s" with a stream that is %s is %s', (roomStatus, status, phase) => {
  expect(obsFlowPhase(toObsStreamState('7', {}, { roomStatus, status }))).toBe(phase)
})
