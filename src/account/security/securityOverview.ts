import type { AccountProfile } from '@/account/profile/account'

export interface SecurityItem {
  id: string
  icon: string
  label: string
  value?: string
  status?: 'set' | 'unset' | 'verified' | 'unverified'
  /** Empty when the row opens nothing. */
  href: string
}

export interface SecurityOverview {
  login: SecurityItem[]
  payment: SecurityItem[]
  device: SecurityItem[]
  score: { label: string; done: boolean }[]
}

export function toSecurityOverview(profile: AccountProfile, deviceCount: number): SecurityOverview {
  const { phone, email, paymentPasswordSet, identityVerified } = profile
  const login: SecurityItem[] = [
    {
      id: 'password',
      icon: 'key',
      label: '登录密码',
      value: '定期修改更安全',
      status: 'set',
      href: '/mine/change-password',
    },
    {
      id: 'phone',
      icon: 'smartphone',
      label: '手机号码',
      value: phone || '未绑定',
      status: phone ? 'set' : 'unset',
      href: '/mine/change-phone',
    },
  ]
  if (email)
    login.push({
      id: 'email',
      icon: 'mail',
      label: '邮箱绑定',
      value: email,
      status: 'set',
      href: '/mine/bind-accounts',
    })
  return {
    login,
    payment: [
      {
        id: 'pay-password',
        icon: 'credit-card',
        label: '支付密码',
        status: paymentPasswordSet ? 'set' : 'unset',
        href: '/mine/payment-password',
      },
      {
        id: 'real-name',
        icon: 'shield',
        label: '实名认证',
        status: identityVerified ? 'verified' : 'unverified',
        href: '/mine/verification',
      },
    ],
    device: [
      {
        id: 'devices',
        icon: 'monitor',
        label: '登录设备管理',
        value: `${deviceCount} 台设备已登录`,
        href: '',
      },
    ],
    score: [
      { label: '密码', done: true },
      { label: '手机', done: Boolean(phone) },
      { label: '邮箱', done: Boolean(email) },
      { label: '支付', done: paymentPasswordSet },
      { label: '实名', done: identityVerified },
    ],
  }
}

/** Shown beside a new password; they decide nothing. */
export const passwordRuleChecks: { label: string; test(password: string): boolean }[] = [
  { label: '长度至少 8 位', test: (password) => password.length >= 8 },
  { label: '包含大写字母', test: (password) => /[A-Z]/.test(password) },
  { label: '包含数字', test: (password) => /\d/.test(password) },
  { label: '包含特殊符号', test: (password) => /[^A-Za-z\d]/.test(password) },
]
