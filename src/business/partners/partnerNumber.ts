const decimal = /^\s*[+-]?(\d+\.?\d*|\.\d+)\s*$/

/** A count or an amount of the server, which may come as a text; 0 for whatever is none. */
export function parsePartnerNumber(value: unknown): number {
  const number = typeof value === 'string' && decimal.test(value) ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : 0
}
