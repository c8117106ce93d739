import type { CircleSettings } from '@/circles/manage/managed'
import { roundPrice } from '@/core/format'

export const toSettings = ({
  name,
  intro,
  cover,
  tags,
  price,
  needApproval,
}: CircleSettings): CircleSettings => ({
  name,
  intro,
  cover,
  tags: [...tags],
  price,
  needApproval,
})

export const readTags = (typed: string) =>
  typed
    .split(/[,，]/)
    .map((tag) => tag.trim())
    .filter(Boolean)
    .slice(0, 6)

/** Undefined for what is no price. */
export function readPrice(typed: string): number | undefined {
  const price = Number(typed)
  return Number.isFinite(price) && price >= 0 ? roundPrice(price) : undefined
}
