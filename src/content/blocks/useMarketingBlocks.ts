import { shallowRef } from 'vue'
import { fetchMarketingPage, type MarketingBlock } from './marketingBlock'

/** What each page showed last: opened again, it has its blocks at once and nothing below them jumps. */
const lastBlocks = new Map<string, MarketingBlock[]>()

export function useMarketingBlocks(route: string) {
  const blocks = shallowRef(lastBlocks.get(route) ?? [])

  async function loadBlocks() {
    blocks.value = (await fetchMarketingPage(route)).blocks
    lastBlocks.set(route, blocks.value)
  }
  return { blocks, loadBlocks }
}
