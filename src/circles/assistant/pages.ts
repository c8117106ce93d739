import { type PageTable, page } from '@/core/navigation/pageTable'

const asOwner = { query: 'id=103', visitor: '13800000006' }

export const pages: PageTable = {
  'pkg-circle/circles/assistant': page(() => import('./pages/AssistantPage.vue'), {
    query: `circleId=103&name=${encodeURIComponent('论语晨读')}`,
  }),
  'pkg-circle/circles/knowledge': page(() => import('./pages/knowledge/KnowledgePage.vue'), asOwner),
  'pkg-circle/circles/knowledge-universe': page(() => import('./pages/UniversePage.vue'), {
    query: 'id=103',
  }),
  'pkg-circle/circles/voice-agent': page(() => import('./pages/voice-role/VoiceRolePage.vue'), asOwner),
}
