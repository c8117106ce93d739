import type { CircleSettings } from '@/circles/manage/managed'
import { readMoney, roundPrice } from '@/core/format'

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
  const price = readMoney(typed.trim() || '0')
  return price === undefined ? undefined : roundPrice(price)
}
