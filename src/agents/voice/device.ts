import { formatOfflineDateTime, readTime, type Time } from '@/core/format'

export interface VoiceDevice {
  id: string
  /** "bound", "transfer_pending", "disabled" or "unbound". */
  status: string
  /** The tail of its serial number. */
  serialHint: string
  voiceReady: boolean
  disabledReason?: string
  terminal: {
    talking?: boolean
    lastSeenAt?: string | null
    firmwareVersion?: string
    /** Its last connection failed to authenticate. */
    identityMismatch?: boolean
  }
}

/** A topic that a device takes up at the press of its key. */
export interface VoiceHandoff {
  deviceId: string
  displayTopic: string
}

export const voiceDeviceStatusLabels: Readonly<Partial<Record<string, { label: string; tone?: string }>>> = {
  bound: { label: '已绑定', tone: 'success' },
  transfer_pending: { label: '转赠中', tone: 'info' },
  disabled: { label: '已停用', tone: 'danger' },
  unbound: { label: '未绑定' },
}

/** What a new device announces. */
export const isActivationCode = (code: string) => /^\d{4,8}$/.test(code)

/** The code on a package, or that of a gift. */
export const isLongCode = (code: string) => code.length >= 10

export function formatLastOnline(time: Time, now = Date.now()): string {
  const seen = readTime(time)
  if (!seen) return '还没有联网记录'
  const minutes = Math.floor((now - seen.ms) / 60_000)
  if (minutes < 1) return '刚刚'
  if (minutes < 60) return `${minutes} 分钟前`
  return seen.dayNumber === readTime(now)?.dayNumber ? `今天 ${seen.clock}` : formatOfflineDateTime(time)
}
