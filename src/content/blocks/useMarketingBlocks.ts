import { shallowRef } from 'vue'
import { readStorage, writeStorage } from '@/platform/storage'
import { fetchMarketingPage, type MarketingBlock, toBlocks } from './marketingBlock'

/**
 * The blocks of a page; undefined while nobody knows them. The device keeps them, so that the page has them at once
 * when it is opened again and nothing below them jumps.
 */
export function useMarketingBlocks(route: string) {
  const key = `marketing:blocks:${route}`
  const kept = readStorage(key)
  const blocks = shallowRef<MarketingBlock[] | undefined>(Array.isArray(kept) ? toBlocks(kept) : undefined)

  async function loadBlocks() {
    const answer = await fetchMarketingPage(route)
    if (!answer.hasFailed) writeStorage(key, answer.blocks)
    if (!answer.hasFailed || !blocks.value) blocks.value = answer.blocks
  }
  return { blocks, loadBlocks }
}
