export type PartnerRole = 'station' | 'operator'

export const enrolPages: Record<PartnerRole, string> = {
  station: '/pkg-operator/join-station/index',
  operator: '/pkg-operator/join-operator/index',
}

/** The server tells who has not enrolled only by the words of its refusal. */
export const notEnrolledWords: Record<PartnerRole, string[]> = {
  station: ['开通分站', '没有开通', 'NOT_FOUND'],
  operator: ['不是运营商'],
}

export const isNotEnrolled = (message: string | undefined, words: string[]) =>
  words.some((word) => message?.includes(word))

export interface Gate {
  icon: string
  title: string
  text?: string
  action: string
}

export const gates: Record<PartnerRole, Gate> = {
  station: { icon: 'store', title: '你还没有开通分站', action: '去开通分站' },
  operator: {
    icon: 'crown',
    title: '您还不是运营商',
    text: '升级运营商，组建并管理你的站长团队',
    action: '了解运营商',
  },
}
