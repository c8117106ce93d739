import type { GiftEvent } from './giftEvent'

export const giftEffectConfig = {
  /** Gifts that may wait for a lane. */
  queueLimit: 24,
  dedupeLimit: 512,
  dedupeTtlMs: 600_000,
  /** A gift joins a combo when it comes sooner than this after the last. */
  comboWindowMs: 3000,
  staleEventMs: 15_000,
  lightLanes: 3,
  comboLanes: 3,
  lightHoldMs: 2200,
  comboHoldMs: 3200,
  /** What waits is thrown away when the page was hidden for longer. */
  backgroundStaleMs: 8000,
}

export interface GiftEffectRenderer {
  showLight(event: GiftEvent): void
  hideLight(recordId: string): void
  /** A render key is never used for a second combo. */
  showCombo(renderKey: string, event: GiftEvent, count: number): void
  updateCombo(renderKey: string, count: number): void
  hideCombo(renderKey: string): void
  /** How many gifts of this room have found no place; 0 hides the notice. */
  showOverflow(count: number): void
  clearAll(): void
}

export type GiftEffectMetric =
  | { type: 'cross-room' | 'closed-drop'; recordId: string }
  | { type: 'stale'; recordId: string; ageMs: number }
  | { type: 'deduped'; recordId: string; source: GiftEvent['source'] }
  | { type: 'merged'; key: string; count: number }
  | { type: 'overflow' | 'background-drop'; dropped: number }
  | { type: 'room-closed'; reason: string; dropped: number }
  | { type: 'room-reopened' }

export interface GiftEffectSchedulerOptions {
  renderer: GiftEffectRenderer
  config?: Partial<typeof giftEffectConfig>
  onMetric?(metric: GiftEffectMetric): void
  now?(): number
}

export type GiftPushResult =
  'ignored' | 'cross-room' | 'stale' | 'deduped' | 'room-closed' | 'merged' | 'accepted'
