/** Shown beside a new password; they decide nothing. */
export const passwordRuleChecks: { label: string; test(password: string): boolean }[] = [
  { label: '长度至少 8 位', test: (password) => password.length >= 8 },
  { label: '包含大写字母', test: (password) => /[A-Z]/.test(password) },
  { label: '包含数字', test: (password) => /\d/.test(password) },
  { label: '包含特殊符号', test: (password) => /[^A-Za-z\d]/.test(password) },
]

/** Why a new password is not taken; undefined when it is. */
export function findPasswordFault(password: string, current: string): string | undefined {
  if (!password) return '请输入新密码'
  if (password.length < 8) return '密码长度至少 8 位'
  if (![/[a-z]/, /[A-Z]/, /\d/].every((kind) => kind.test(password))) return '需包含大小写字母和数字'
  return password === current ? '新密码不能与当前密码相同' : undefined
}

const strengths = [
  { text: '弱', tone: 'danger' },
  { text: '较弱', tone: 'warning' },
  { text: '中', tone: 'gold' },
  { text: '强', tone: 'success' },
  { text: '极强', tone: 'success' },
]

/** A point for each check, and one more for twelve characters. */
export function rateLoginPassword(password: string) {
  const points =
    passwordRuleChecks.filter(({ test }) => test(password)).length + Number(password.length >= 12)
  const level = Math.max(1, points)
  return { level, bars: strengths.length, ...strengths[level - 1] }
}
