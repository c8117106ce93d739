/** How long the page may stand still, in milliseconds. A phone is several times slower than a desk. */
const longestStep = 10

/** Works through a long list in steps, so that the page can draw and answer taps between them. */
export async function mapInSteps<T, R>(items: T[], map: (item: T) => R): Promise<R[]> {
  const results: R[] = []
  let end = performance.now() + longestStep
  for (const item of items) {
    results.push(map(item))
    if (performance.now() < end) continue
    await new Promise((resolve) => setTimeout(resolve))
    end = performance.now() + longestStep
  }
  return results
}
