export interface PasswordStrength {
  level: 0 | 1 | 2 | 3
  text: string
  tone: string
}

const rules = [/.{6}/s, /.{10}/s, /^(?=.*[a-z]).*[A-Z]/s, /\d/, /[!@#$%^&*]/]
const levels: PasswordStrength[] = [
  { level: 1, text: '弱', tone: 'danger' },
  { level: 1, text: '弱', tone: 'danger' },
  { level: 1, text: '弱', tone: 'danger' },
  { level: 2, text: '中', tone: 'warning' },
  { level: 3, text: '强', tone: 'success' },
  { level: 3, text: '强', tone: 'success' },
]

/** One point for each rule that the password keeps. */
export function measurePassword(password: string): PasswordStrength {
  if (!password) return { level: 0, text: '', tone: '' }
  return levels[rules.filter((rule) => rule.test(password)).length]
}
