/** The content from which a product was last opened; its author is credited with what is bought soon after. */
let productSourceMemory: { type: string; id: string; productId: string; at: number } | undefined

const lifetime = 30 * 60_000

export function rememberProductSource(contentType: string, contentId: string, productId: string): void {
  if (contentId && productId)
    productSourceMemory = { type: contentType, id: contentId, productId, at: Date.now() }
}

export function findProductSource(productId: string) {
  if (productSourceMemory && Date.now() - productSourceMemory.at > lifetime) productSourceMemory = undefined
  return productSourceMemory?.productId === productId ? productSourceMemory : undefined
}
