import { Refusal } from './answers'
import { keep } from './records'

const codeLifetime = 5 * 60_000
const pause = 60_000
const mostTries = 5

interface SentCode {
  phone: string
  scene: string
  code: string
  sentAt: number
  wrongTries: number
}

const sentCodes = keep((): SentCode[] => [])

/** Scenes whose code proves that somebody holds the phone of the account that they are signed in to. */
export const ownPhoneScenes = ['change-phone-old', 'RESET_PAY_PWD']

export const isPhoneNumber = (text: string) => /^1\d{10}$/.test(text)

const findCode = (phone: string, scene: string) =>
  sentCodes.records.find((sent) => sent.phone === phone && sent.scene === scene)

/** Refuses a second message to the same number within a minute, unless the first one's code has been used. */
export function sendCode(phone: string, scene: string): void {
  sentCodes.records = sentCodes.records.filter(({ sentAt }) => sentAt > Date.now() - codeLifetime)
  const latest = Math.max(...sentCodes.records.map((sent) => (sent.phone === phone ? sent.sentAt : 0)))
  const wait = Math.ceil((latest + pause - Date.now()) / 1000)
  if (wait > 0) throw new Refusal(`发送太频繁，请 ${wait} 秒后再试`, 429, 429)

  const code = String(crypto.getRandomValues(new Uint32Array(1))[0] % 1_000_000).padStart(6, '0')
  forget(phone, scene)
  sentCodes.records.push({ phone, scene, code, sentAt: Date.now(), wrongTries: 0 })
  if (!process.env.VITEST) console.log(`SMS sent; read it at /api/v1/dev/sms/${phone}/${scene}`)
}

/** What the person reads on the phone. */
export const sentCode = (phone: string, scene: string) => findCode(phone, scene)?.code

/** A code holds for one phone and one scene, for a few minutes and a few tries. */
export function checkCode(phone: string, scene: string, code: unknown, refusal = '验证码错误或已过期'): void {
  const sent = findCode(phone, scene)
  if (!sent || sent.sentAt <= Date.now() - codeLifetime) throw new Refusal(refusal)
  if (sent.wrongTries >= mostTries) throw new Refusal('验证码输错次数过多，请重新获取')
  if (sent.code === code) return
  sent.wrongTries++
  throw new Refusal(refusal)
}

/** Checks a code, which then works no more. */
export function useCode(phone = '', scene: string, code: unknown): void {
  checkCode(phone, scene, code)
  forget(phone, scene)
}

function forget(phone: string, scene: string): void {
  sentCodes.records = sentCodes.records.filter((sent) => sent.phone !== phone || sent.scene !== scene)
}
