import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-circle/circles/activities': page(() => import('./pages/ActivitiesPage.vue')),
  'pkg-circle/circles/badges': page(() => import('./pages/BadgesPage.vue'), { query: 'id=103' }),
  'pkg-circle/circles/checkin': page(() => import('./pages/checkin/CheckinPage.vue'), { query: 'id=103' }),
  'pkg-circle/circles/level': page(() => import('./pages/level/LevelPage.vue'), { query: 'id=103' }),
  'pkg-circle/circles/ranking': page(() => import('./pages/RankingPage.vue')),
}
