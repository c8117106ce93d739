import type { BannerImage, BlockConfig, MicroPageBlock } from '@/business/promo/microPage'
import type { BlockChanges } from '@/business/promo/microPageApi'
import { createUuid } from '@/platform/uuid'

/** By its key an upload finds its row again, whatever was removed meanwhile. */
export type BannerRow = BannerImage & { key: string }

export const toBannerRow = ({ url = '', link = '' }: Partial<BannerImage> = {}): BannerRow => ({
  url,
  link,
  key: createUuid(),
})

/** The working copy of a block. */
export const toBlockDraft = ({ id = '', title, config }: Partial<MicroPageBlock> = {}) => ({
  blockId: id,
  title: title ?? '',
  content: config?.content ?? '',
  intro: config?.intro ?? '',
  showStats: config?.showStats ?? false,
  images: (config?.images ?? []).map(toBannerRow),
})
export type BlockDraft = ReturnType<typeof toBlockDraft>

export function toBlockChanges({ type, config }: MicroPageBlock, draft: BlockDraft): BlockChanges {
  const { title, content, intro, showStats, images } = draft
  const edited: Partial<Record<string, BlockConfig>> = {
    richtext: { content },
    'master-card': { intro, showStats },
    banner: { images: images.map(({ url, link }) => ({ url, link })) },
  }
  return { title, config: { ...config, ...edited[type] } }
}
