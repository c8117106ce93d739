/** 138****0001; what holds no mobile number stays as it is. */
export const maskPhone = (phone?: string | null): string =>
  (phone ?? '').replace(/(\d{3})\d{4}(\d{4})/, '$1****$2')

/** l***@example.com; what is no address stays as it is. */
export function maskEmail(email?: string | null): string {
  const [name, domain] = (email ?? '').split('@')
  return domain ? `${name.slice(0, 1)}***@${domain}` : (email ?? '')
}
