import { Refusal } from './answers'
import { keep } from './records'

const codeLifetime = 5 * 60_000

const smsCodes = keep(() => new Map<string, { code: string; expiresAt: number }>())

/** Scenes whose code proves that somebody holds the phone of the account that they are signed in to. */
export const ownPhoneScenes = ['change-phone-old', 'RESET_PAY_PWD']

export const isPhoneNumber = (text: string) => /^1\d{10}$/.test(text)

export function sendCode(phone: string, scene: string): void {
  const code = String(crypto.getRandomValues(new Uint32Array(1))[0] % 1_000_000).padStart(6, '0')
  smsCodes.records.set(`${scene} ${phone}`, { code, expiresAt: Date.now() + codeLifetime })
  if (!process.env.VITEST) console.log(`SMS sent; read it at /api/v1/dev/sms/${phone}/${scene}`)
}

/** What the person reads on the phone. */
export const sentCode = (phone: string, scene: string) => smsCodes.records.get(`${scene} ${phone}`)?.code

/** A code holds for one phone and one scene, for a few minutes. */
export function checkCode(phone: string, scene: string, code: unknown, refusal = '验证码错误或已过期'): void {
  const sent = smsCodes.records.get(`${scene} ${phone}`)
  if (!sent || sent.code !== code || sent.expiresAt < Date.now()) throw new Refusal(refusal)
}

/** Checks a code, which then works no more. */
export function useCode(phone = '', scene: string, code: unknown): void {
  checkCode(phone, scene, code)
  smsCodes.records.delete(`${scene} ${phone}`)
}
