export type JoinMode = 'free' | 'approval' | 'paid'

export const joinModes: { key: JoinMode; label: string }[] = [
  { key: 'free', label: '免费加入' },
  { key: 'approval', label: '审批加入' },
  { key: 'paid', label: '付费加入' },
]
