import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-agent/agent/yunzhu-voice': page(() => import('./pages/assistant/AssistantPage.vue')),
  'pkg-agent/agent/voice-call': page(() => import('./pages/call/CallPage.vue'), {
    query: 'id=b1000001-0000-0000-0000-000000000001',
  }),
  'pkg-agent/agent/yunzhu-voice-history': page(() => import('./pages/SessionsPage.vue')),
  'pkg-agent/agent/yunzhu-voice-topup': page(() => import('./pages/topup/TopupPage.vue')),
  'pkg-agent/agent/yunzhu-member': page(() => import('./pages/MemberPage.vue')),
  'pkg-agent/agent/yunzhu-devices': page(() => import('./pages/devices/DevicesPage.vue')),
}
