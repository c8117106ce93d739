/** "checkout-", the time and a random part. It is no secret. */
export const createCheckoutRequestKey = () =>
  `checkout-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 14)}`
