const settings = import.meta.env

/** Where the old web site of the chart tools lies, and the site that takes its payments. */
export const legacyDomains = {
  legacySiteDomains: (settings.VITE_LEGACY_SITE_DOMAINS ?? '')
    .toLowerCase()
    .split(/[\s,]+/)
    .filter(Boolean),
  legacyPaymentDomain: (settings.VITE_LEGACY_PAYMENT_DOMAIN ?? '').toLowerCase(),
}
export type LegacyDomains = typeof legacyDomains

/** Names the old site's orders to WeChat Pay. */
export const legacyPaymentAppId = settings.VITE_LEGACY_PAYMENT_APP_ID ?? ''
