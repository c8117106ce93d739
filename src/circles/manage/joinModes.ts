export type JoinMode = 'free' | 'approval' | 'paid'

export const joinModes: { key: JoinMode; label: string }[] = [
  { key: 'free', label: '免费加入' },
  { key: 'approval', label: '审批加入' },
  { key: 'paid', label: '付费加入' },
]

export const fixedTypeNote = '圈子收费类型暂不支持在免费与付费之间切换'
