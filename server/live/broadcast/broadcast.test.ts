import { app } from '@server/app'
import { poetId, readerId, teaMasterId } from '@server/base/accounts'
import { callAs } from '@server/testing/callAs'
import { afterEach, expect, test, vi } from 'vitest'
import { type PeerReport, signatureHeader } from '@/platform/rtc/roomReports'

afterEach(() => void vi.useRealTimers())

const room = '/live/rooms/6009'
const manage = (action: string) =>
  callAs(teaMasterId, `PUT ${room}/mics/manage`, { userId: readerId, action })
const getPlayback = async () => (await callAs(undefined, `GET ${room}/play-url`)).data

async function enter(userId: string) {
  const { userSig } = (await callAs(userId, `GET ${room}/rtc-config`)).data
  const post = async (name: string, body: BodyInit) => {
    const headers = { [signatureHeader]: userSig }
    return (await app.request(`/api/v1/dev/rtc/${name}`, { method: 'POST', headers, body })).json()
  }
  const report = (descriptions = {}): Promise<{ code: number; data: PeerReport[] }> =>
    post('report', JSON.stringify({ visit: userId, hasVideo: true, descriptions }))
  await report()
  return { report, push: (take: string, piece: Buffer) => post(`takes/${take}`, new Uint8Array(piece)) }
}

const words = (...numbers: number[]) => Buffer.from(new Uint32Array(numbers).buffer).swap32()
function box(type: string, ...parts: Buffer[]): Buffer {
  const content = Buffer.concat(parts)
  return Buffer.concat([words(content.length + 8), Buffer.from(type), content])
}
const head = Buffer.concat([box('ftyp'), box('moov', box('mdhd', words(0, 0, 0, 1000)))])
/** Two samples, each with its length and its size. */
const segment = Buffer.concat([
  box('moof', box('trun', words(0x301, 2, 0, 600, 9, 650, 9))),
  box('mdat', words(7)),
])

test("the host's pieces become the viewers' stream, also after a reload, and then the replay", async () => {
  const sample = (await getPlayback()).hls
  const before = await enter(teaMasterId)
  const film = Buffer.concat([head, segment, segment])
  for (let at = 0; at < film.length; at += 13) await before.push('first', film.subarray(at, at + 13))
  const after = await enter(teaMasterId)
  expect((await before.push('first', segment)).code).toBe(403)
  expect((await after.push('headless', segment)).code).toBe(400)
  await after.push('second', Buffer.concat([head, segment]))

  const { hls } = await getPlayback()
  expect(hls).not.toBe(sample)
  expect((await (await app.request(hls)).text()).split('\n').slice(5).join(' ')).toBe(
    '#EXT-X-MAP:URI="heads/0" #EXTINF:1.250, segments/0 #EXTINF:1.250, segments/1 ' +
      '#EXT-X-DISCONTINUITY #EXT-X-MAP:URI="heads/1" #EXTINF:1.250, segments/2 ',
  )
  const served = await app.request(hls.replace('live.m3u8', 'segments/1'))
  expect(Buffer.from(await served.arrayBuffer())).toEqual(segment)

  await callAs(teaMasterId, `PUT ${room}/end`)
  vi.setSystemTime(Date.now() + 60_000)
  const { replayUrl } = (await callAs(undefined, `GET ${room}`)).data
  expect(await (await app.request(replayUrl)).text()).toMatch(/segments\/2\n#EXT-X-ENDLIST/)
})

test('a guest is in the real-time room as their seat allows, and no longer', async () => {
  expect((await callAs(poetId, `PUT ${room}/host/ready`)).code).toBe(403)
  expect((await callAs(teaMasterId, `PUT ${room}/host/ready`)).data).toEqual({ active: false })
  const host = await enter(teaMasterId)
  expect((await callAs(teaMasterId, `PUT ${room}/host/ready`)).data).toEqual({ active: true })
  await host.push('take', Buffer.concat([head, segment]))

  await manage('ACCEPT')
  const guest = await enter(readerId)
  await guest.report({ [teaMasterId]: 'offer', other: 'for somebody else' })
  expect((await guest.push('take', head)).code).toBe(403)
  await manage('MUTE')
  expect((await host.report()).data).toMatchObject([
    { description: 'offer', hasVideo: false, isSilenced: true },
  ])
  expect((await getPlayback()).streamMode).toBe('MIXED')

  await manage('KICK')
  expect([(await guest.report()).code, (await host.report()).data]).toEqual([403, []])
  expect((await getPlayback()).streamMode).toBe('ORIGIN')
})

test('the seat of a guest who has vanished becomes free', async () => {
  const isSeated = async () => JSON.stringify(await callAs(undefined, `GET ${room}/mics`)).includes(readerId)
  expect((await callAs(readerId, `PUT ${room}/mics/ready`)).code).toBe(403)
  expect(await isSeated()).toBe(false) // who has only applied is not shown to others
  await manage('ACCEPT')
  await callAs(readerId, `PUT ${room}/mics/ready`)
  vi.setSystemTime(Date.now() + 30_000)
  expect(await isSeated()).toBe(true)
  vi.setSystemTime(Date.now() + 31_000)
  expect(await isSeated()).toBe(false)
})
