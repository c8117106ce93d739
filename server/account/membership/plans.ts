export interface Plan {
  /** "月卡". */
  term: string
  price: number
  /** None for a lifetime. */
  months?: number
  monthlyPoints: number
}

/** A plan's id is its level. */
export const memberPlans: Record<string, Plan> = {
  MONTHLY: { term: '月卡', price: 28, months: 1, monthlyPoints: 0 },
  QUARTERLY: { term: '季卡', price: 78, months: 3, monthlyPoints: 100 },
  YEARLY: { term: '年卡', price: 268, months: 12, monthlyPoints: 300 },
  LIFETIME: { term: '终身', price: 998, monthlyPoints: 300 },
}

export const describePlans = () =>
  Object.entries(memberPlans).map(([level, { term, price, monthlyPoints }]) => ({
    id: level,
    level,
    name: `书院会员·${term}`,
    price,
    monthlyPoints,
    benefits: ['伴读不限量', '白话对照', monthlyPoints ? '每月赠积分' : '随读随问', '逐句释疑'],
  }))
