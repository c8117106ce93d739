/** In the place of WeChat and Alipay: opens the page on which the stand-in server takes the payment. */
export function openCashier(address: string): boolean {
  const [, ticket] = /(?:[?&]t=|alipay\.com(?:\/|%2F))(\w+)/.exec(address) ?? []
  const origin = import.meta.env.VITE_API_ORIGIN ?? ''
  return Boolean(ticket && window.open(`${origin}/api/v1/dev/cashier?ticket=${ticket}`, 'cashier'))
}
