import { GiftDedupeCache } from './GiftDedupeCache'
import {
  type GiftEffectMetric,
  type GiftEffectRenderer,
  type GiftEffectSchedulerOptions,
  type GiftPushResult,
  giftEffectConfig,
} from './giftEffects'
import type { GiftEvent } from './giftEvent'

type Timer = ReturnType<typeof setTimeout>

/** One person's run of one gift. */
interface GiftCombo {
  renderKey: string
  count: number
  lastAt: number
  timer: Timer
}

const comboKeyOf = ({ roomId, userId, giftId }: GiftEvent) => `${roomId}|${userId}|${giftId}`

/** Decides which gifts show, and when each begins and ends. However many come, what it holds is bounded. */
export class GiftEffectScheduler {
  private readonly cfg: typeof giftEffectConfig
  private readonly renderer: GiftEffectRenderer
  private readonly onMetric: (metric: GiftEffectMetric) => void
  private readonly now: () => number
  private readonly dedupe: GiftDedupeCache
  private readonly combos = new Map<string, GiftCombo>()
  private readonly lightActive = new Map<string, Timer>()
  private readonly stats = {
    accepted: 0,
    deduped: 0,
    merged: 0,
    stale: 0,
    crossRoom: 0,
    droppedByLimit: 0,
    droppedByClose: 0,
  }
  private queue: GiftEvent[] = []
  private comboRun = 0
  private roomId = ''
  private epoch = 0
  private dropped = 0
  /** None while it runs. */
  private hiddenSince?: number
  /** None while the room is open. */
  private closeReason?: string
  private destroyed = false

  constructor({ renderer, config, onMetric = () => {}, now = () => Date.now() }: GiftEffectSchedulerOptions) {
    this.cfg = { ...giftEffectConfig, ...config }
    this.renderer = renderer
    this.onMetric = onMetric
    this.now = now
    this.dedupe = new GiftDedupeCache(this.cfg.dedupeLimit, this.cfg.dedupeTtlMs)
  }

  get isRoomClosed(): boolean {
    return this.closeReason !== undefined
  }

  private get paused(): boolean {
    return this.hiddenSince !== undefined
  }

  /** The same room again keeps what is on the screen. */
  enterRoom(roomId: string): void {
    this.closeReason = undefined
    if (roomId && roomId === this.roomId) return
    this.roomId = roomId
    this.epoch++
    this.dedupe.clear()
    this.clearRoomState()
  }

  push(event: GiftEvent | undefined): GiftPushResult {
    if (this.destroyed || !event?.recordId) return 'ignored'
    const refusal = this.refuse(event)
    if (refusal) return refusal
    this.stats.accepted++
    if (this.mergeCombo(event)) {
      this.stats.merged++
      return 'merged'
    }
    this.queue.push(event)
    this.trimQueue()
    this.drain()
    return 'accepted'
  }

  closeRoom(reason: string): void {
    if (this.destroyed || this.closeReason === reason) return
    const dropped = this.queue.length
    this.closeReason = reason
    this.clearRoomState()
    this.onMetric({ type: 'room-closed', reason, dropped })
  }

  reopenRoom(): void {
    if (this.destroyed || !this.isRoomClosed) return
    this.closeReason = undefined
    this.onMetric({ type: 'room-reopened' })
  }

  /** What shows still ends on time, but nothing new begins. */
  pause(): void {
    if (!this.destroyed) this.hiddenSince ??= this.now()
  }

  resume(): void {
    if (this.destroyed || this.hiddenSince === undefined) return
    const isOutdated = this.now() - this.hiddenSince > this.cfg.backgroundStaleMs
    this.hiddenSince = undefined
    if (isOutdated && this.queue.length)
      this.onMetric({ type: 'background-drop', dropped: this.queue.splice(0).length })
    this.drain()
  }

  destroy(): void {
    if (this.destroyed) return
    this.destroyed = true
    this.dedupe.clear()
    this.clearRoomState()
  }

  /** For finding out why a gift did not show. */
  snapshot() {
    const { roomId, epoch, paused, closeReason, destroyed } = this
    return {
      ...this.stats,
      roomId,
      epoch,
      paused,
      closeReason,
      destroyed,
      roomClosed: this.isRoomClosed,
      queued: this.queue.length,
      lightActive: this.lightActive.size,
      comboActive: this.combos.size,
      dedupeSize: this.dedupe.size,
    }
  }

  private refuse({ recordId, roomId, at, source }: GiftEvent): GiftPushResult | undefined {
    const now = this.now()
    if (this.roomId && roomId && roomId !== this.roomId) {
      this.stats.crossRoom++
      this.onMetric({ type: 'cross-room', recordId })
      return 'cross-room'
    }
    if (now - at > this.cfg.staleEventMs) {
      this.stats.stale++
      this.onMetric({ type: 'stale', recordId, ageMs: now - at })
      return 'stale'
    }
    if (!this.dedupe.admit(recordId, now)) {
      this.stats.deduped++
      this.onMetric({ type: 'deduped', recordId, source })
      return 'deduped'
    }
    if (this.isRoomClosed) {
      this.stats.droppedByClose++
      this.onMetric({ type: 'closed-drop', recordId })
      return 'room-closed'
    }
  }

  /** Light gifts give way first, the oldest of them first. */
  private trimQueue(): void {
    const excess = this.queue.length - this.cfg.queueLimit
    if (excess <= 0) return
    for (let left = excess; left > 0; left--) {
      const oldestLight = this.queue.findIndex(({ tier }) => tier === 1)
      this.queue.splice(Math.max(oldestLight, 0), 1)
    }
    this.dropped += excess
    this.stats.droppedByLimit += excess
    this.renderer.showOverflow(this.dropped)
    this.onMetric({ type: 'overflow', dropped: this.dropped })
  }

  /** A full lane of one kind never holds up the other kind. */
  private drain(): void {
    if (this.paused) return
    this.queue = this.queue.filter(
      (event) => !(event.tier === 2 ? this.admitCombo(event) : this.playLight(event)),
    )
  }

  /** False when it must wait. */
  private playLight(event: GiftEvent): boolean {
    if (this.lightActive.size >= this.cfg.lightLanes) return false
    const end = () => {
      this.closeLight(event.recordId)
      this.drain()
    }
    this.lightActive.set(event.recordId, setTimeout(end, this.cfg.lightHoldMs))
    this.renderer.showLight(event)
    return true
  }

  private closeLight(recordId: string): void {
    clearTimeout(this.lightActive.get(recordId))
    this.lightActive.delete(recordId)
    this.renderer.hideLight(recordId)
  }

  /** False when it must wait. */
  private admitCombo(event: GiftEvent): boolean {
    if (this.mergeCombo(event)) return true
    if (this.combos.size >= this.cfg.comboLanes) return false
    const key = comboKeyOf(event)
    const renderKey = `${key}#${++this.comboRun}`
    this.combos.set(key, { renderKey, count: event.quantity, ...this.holdCombo(key) })
    this.renderer.showCombo(renderKey, event, event.quantity)
    return true
  }

  /** False when there is no combo to join. One for which the gift comes too late ends at once. */
  private mergeCombo(event: GiftEvent): boolean {
    const key = comboKeyOf(event)
    const combo = this.combos.get(key)
    if (!combo || this.now() - combo.lastAt >= this.cfg.comboWindowMs) {
      this.closeCombo(key)
      return false
    }
    clearTimeout(combo.timer)
    Object.assign(combo, { count: combo.count + event.quantity, ...this.holdCombo(key) })
    this.renderer.updateCombo(combo.renderKey, combo.count)
    this.onMetric({ type: 'merged', key: combo.renderKey, count: combo.count })
    return true
  }

  private holdCombo(key: string): Pick<GiftCombo, 'lastAt' | 'timer'> {
    const end = () => {
      this.closeCombo(key)
      this.drain()
    }
    return { lastAt: this.now(), timer: setTimeout(end, this.cfg.comboHoldMs) }
  }

  private closeCombo(key: string): void {
    const combo = this.combos.get(key)
    if (!combo) return
    clearTimeout(combo.timer)
    this.combos.delete(key)
    this.renderer.hideCombo(combo.renderKey)
  }

  private clearRoomState(): void {
    this.queue = []
    this.dropped = 0
    for (const key of this.combos.keys()) this.closeCombo(key)
    for (const recordId of this.lightActive.keys()) this.closeLight(recordId)
    this.renderer.clearAll()
    this.renderer.showOverflow(0)
  }
}
