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

/** From 0 to 100. */
export const getSecurityScore = ({ score }: SecurityOverview): number =>
  score.length && Math.round((score.filter(({ done }) => done).length / score.length) * 100)

/** Advises only what is still to be done. */
export function describeSecurity(overview: SecurityOverview): string {
  const lacks = (wanted: string) => overview.score.some(({ label, done }) => label === wanted && !done)
  const level = `安全级别：${getSecurityScore(overview) < 60 ? '偏低' : '良好'}`
  if (lacks('手机')) return `${level}，建议绑定手机号`
  if (lacks('实名')) return `${level}，建议完善实名认证`
  return lacks('支付') ? `${level}，建议设置支付密码` : level
}
