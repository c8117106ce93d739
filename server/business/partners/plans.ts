export const stationPlan = { price: 999, serviceMonths: 12 }

/** `quotaTotal` counts the operator's own station too. */
export const operatorPlan = {
  level: 'GOLD',
  price: 6800,
  serviceMonths: 12,
  quotaTotal: 10,
  managementRate: 0.1,
}

/** A station's share in what its customers pay. */
export const commissionRates = { COURSE: 0.2, PRODUCT: 0.075, MEMBER: 0.15, CIRCLE: 0.1, BOT: 0.125 }

export type CommissionType = keyof typeof commissionRates
