/** What is awarded for so many different terms. */
export const solarTermBadges = [
  { code: 'solar_term_ritual', label: '应时·初参', terms: 1 },
  { code: 'solar_term_4', label: '应时·四时', terms: 4 },
  { code: 'solar_term_12', label: '应时·十二气', terms: 12 },
  { code: 'solar_term_24', label: '应时·廿四节', terms: 24 },
]

export const nameBadge = (code: string) => solarTermBadges.find((badge) => badge.code === code)?.label ?? code

export const nameCollection = (count: number) =>
  (solarTermBadges.findLast(({ terms }) => terms <= count) ?? solarTermBadges[0]).label
