/**
 * Waits for several reads of which each may fail alone:
 *
 *     const { answers, failed } = await settleAll({ profile: fetchProfile(), orders: fetchOrders() })
 *     if (failed.includes('orders')) …
 */
export async function settleAll<Reads extends Record<string, Promise<unknown>>>(reads: Reads) {
  const answers: { [Name in keyof Reads]?: Awaited<Reads[Name]> } = {}
  const failed: (keyof Reads)[] = []
  const settle = async (name: keyof Reads) => {
    try {
      answers[name] = (await reads[name]) as Awaited<Reads[typeof name]>
    } catch {
      failed.push(name)
    }
  }
  await Promise.all(Object.keys(reads).map(settle))
  return { answers, failed }
}
