import { requestAppleGuest } from '@/core/purchaseIdentity/appleGuest'
import { path } from '@/core/server/path'
import {
  deleteJson,
  getJson,
  getJsonPage,
  getJsonSilent,
  getRecord,
  postForResult,
  postJson,
  putJson,
} from '@/core/server/requestClient'
import type { VoiceDevice, VoiceHandoff } from './device'
import type {
  AppleDirectOptions,
  AssistantMembership,
  ReportVoicePacks,
  VoiceQuota,
  VoiceTopupPacks,
} from './offers'
import type {
  Satisfaction,
  VoiceCapabilities,
  VoiceContext,
  VoiceSession,
  VoiceSessionStart,
} from './voiceSession'

const withoutEmpty = (fields: object) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value))

const withPacks = <Offer extends { packs: unknown[] }>(offer: Offer): Offer => ({
  ...offer,
  packs: offer?.packs ?? [],
})

const withPlans = (answer: AssistantMembership): AssistantMembership => ({
  ...answer,
  plans: answer?.plans ?? [],
})

const getAppleOptions = <Options>(businessType: string) =>
  requestAppleGuest<Options>(path`/apple-iap/direct/options?businessType=${businessType}`, { method: 'GET' })

export const voiceApi = {
  getVoiceCapabilities: () => getJsonSilent<VoiceCapabilities>('/voice/capabilities'),

  myVoiceQuota: () => getRecord<VoiceQuota>('/voice/my-quota'),

  /** The same `clientRequestId` is answered with the same session. */
  startVoiceSession: (context: VoiceContext, clientRequestId: string) =>
    postForResult<VoiceSessionStart>('/voice/sessions', { ...withoutEmpty(context), clientRequestId }),

  sendVoiceInput: (id: string) => postJson(path`/voice/sessions/${id}/input`, {}),

  endVoiceSession: (id: string, clientEstimatedSeconds: number, reason = 'user_hangup') =>
    postJson<{ session: VoiceSession }>(path`/voice/sessions/${id}/end`, { reason, clientEstimatedSeconds }),

  sendVoiceFeedback: (id: string, satisfaction: Satisfaction) =>
    postJson(path`/voice/sessions/${id}/feedback`, { satisfaction }),

  listVoiceSessions: (page: number) =>
    getJsonPage<VoiceSession>(path`/voice/sessions?page=${page}&pageSize=20`),

  getVoiceTopupPacks: () => getRecord<VoiceTopupPacks>('/voice/topup/packs').then(withPacks),

  getReportVoicePacks: (reportId: string) =>
    getRecord<ReportVoicePacks>(path`/voice/report-voice/packs?contextId=${reportId}`).then(withPacks),

  getAppleMinuteOptions: () => getAppleOptions<AppleDirectOptions>('VOICE_MINUTES').then(withPacks),

  getAssistantMembership: () => getRecord<AssistantMembership>('/voice/yunzhu-member').then(withPlans),

  getAppleMembershipOptions: () => getAppleOptions<AssistantMembership>('YUNZHU_MEMBER').then(withPlans),
}

/** These need an account; a guest's purchase is not enough. */
export const voiceDeviceApi = {
  listVoiceDevices: async (): Promise<VoiceDevice[]> =>
    ((await getJson<VoiceDevice[] | null>('/voice/devices')) ?? []).map((device) => ({
      ...device,
      serialHint: device.serialHint ?? '',
      terminal: device.terminal ?? {},
    })),

  getVoiceHandoff: (id: string) => getJson<VoiceHandoff | null>(path`/voice/devices/${id}/handoff`),

  setVoiceHandoff: (id: string, context: VoiceContext) =>
    putJson<VoiceHandoff>(path`/voice/devices/${id}/handoff`, withoutEmpty(context)),

  cancelVoiceHandoff: (id: string) => deleteJson(path`/voice/devices/${id}/handoff`),

  activateVoiceDevice: (activationCode: string) => postJson('/voice/devices/activate', { activationCode }),

  bindVoiceDevice: (bindCode: string) => postJson('/voice/devices/bind', { bindCode }),

  acceptVoiceDeviceTransfer: (transferCode: string) =>
    postJson('/voice/devices/transfer/accept', { transferCode }),

  startVoiceDeviceTransfer: (id: string) =>
    postForResult<{ transferCode: string; expiresAt: string }>(path`/voice/devices/${id}/transfer`, {}),

  cancelVoiceDeviceTransfer: (id: string) => postJson(path`/voice/devices/${id}/transfer/cancel`, {}),

  unbindVoiceDevice: (id: string) => postJson(path`/voice/devices/${id}/unbind`, {}),

  resetVoiceDeviceTerminal: (id: string) => postJson(path`/voice/devices/${id}/terminal-reset`, {}),
}
