import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-competition/home/index': page(() => import('./pages/home/HomePage.vue')),
  'pkg-competition/detail/index': page(() => import('./pages/detail/DetailPage.vue'), { query: 'id=7102' }),
  'pkg-competition/register/index': page(() => import('./pages/register/RegisterPage.vue'), {
    query: 'id=7101',
  }),
  'pkg-competition/quiz/index': page(() => import('./pages/quiz/QuizPage.vue'), {
    query: 'id=7102&roundId=7102-2&registrationId=entry-7102b101&duration=20',
  }),
  'pkg-competition/result/index': page(() => import('./pages/result/ResultPage.vue'), { query: 'id=7105' }),
  'pkg-competition/score-detail/index': page(() => import('./pages/score/ScorePage.vue'), {
    query: 'id=7105&roundId=7105-1',
  }),
  'pkg-competition/offline-detail/index': page(() => import('./pages/offline/OfflineRoundPage.vue'), {
    query: 'id=7104&roundId=7104-2',
  }),
  'pkg-competition/offline-checkin/index': page(() => import('./pages/offline/CheckInPage.vue'), {
    query: 'id=7104&roundId=7104-2',
    visitor: '13800000005',
  }),
  'pkg-competition/live-arena/index': page(() => import('./pages/arena/ArenaPage.vue'), {
    query: 'eventId=7102&sessionId=pk-1',
  }),
  'pkg-competition/certificate/index': page(() => import('./pages/certificate/CertificatePage.vue'), {
    query: 'id=7105',
  }),
  'pkg-competition/poster/index': page(() => import('./pages/poster/PosterPage.vue'), { query: 'id=7105' }),
  'pkg-competition/talents/index': page(() => import('./pages/talents/TalentsPage.vue')),
  'pkg-competition/analyst-profile/index': page(() => import('./pages/talents/ProfilePage.vue')),
  'pkg-competition/rules/index': page(() => import('./pages/rules/RulesPage.vue'), { query: 'id=7105' }),
  'pkg-competition/invite/index': page(() => import('./pages/InvitePage.vue'), { query: 'id=7101' }),
}
