/** The ids of the gifts that were seen lately. */
export class GiftDedupeCache {
  /** When each was admitted, the oldest first. */
  private readonly seenAt = new Map<string, number>()
  private readonly limit: number
  private readonly ttlMs: number

  constructor(limit: number, ttlMs: number) {
    this.limit = limit
    this.ttlMs = ttlMs
  }

  get size(): number {
    return this.seenAt.size
  }

  /** False for a repeat. */
  admit(recordId: string, now: number): boolean {
    if (now - (this.seenAt.get(recordId) ?? -Infinity) < this.ttlMs) return false
    this.seenAt.delete(recordId)
    this.seenAt.set(recordId, now)
    this.evict()
    return true
  }

  clear(): void {
    this.seenAt.clear()
  }

  /** The oldest are also the first to have expired. */
  private evict(): void {
    for (const recordId of this.seenAt.keys()) {
      if (this.size <= this.limit) return
      this.seenAt.delete(recordId)
    }
  }
}
