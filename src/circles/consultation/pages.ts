import { type PageTable, page } from '@/core/navigation/pageTable'

const [expert, asker] = ['13800000002', '13800000005']
const expertId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b102'

export const pages: PageTable = {
  'pkg-circle/circles/consult-experts': page(() => import('./pages/experts/ExpertsPage.vue'), {
    query: 'circleId=101',
  }),
  'pkg-circle/circles/consult-ask': page(() => import('./pages/ask/AskPage.vue'), {
    query: `circleId=101&answererId=${expertId}&expertName=${encodeURIComponent('沈砚秋')}`,
    visitor: asker,
  }),
  'pkg-circle/circles/question-detail': page(() => import('./pages/question/QuestionPage.vue'), {
    query: 'id=9701',
    visitor: asker,
  }),
  'pkg-circle/circles/my-questions': page(() => import('./pages/MyQuestionsPage.vue'), { visitor: asker }),
  'pkg-circle/circles/expert-config': page(() => import('./pages/settings/ExpertSettingsPage.vue'), {
    query: 'circleId=101',
    visitor: expert,
  }),
  'pkg-circle/circles/consult-orders': page(() => import('./pages/orders/ConsultOrdersPage.vue'), {
    visitor: asker,
  }),
  'pkg-circle/circles/my-calls': page(() => import('./pages/calls/MyCallsPage.vue'), { visitor: expert }),
  'pkg-circle/circles/call-end': page(() => import('./pages/calls/CallEndPage.vue'), {
    query: 'id=9801',
    visitor: asker,
  }),
  'pkg-circle/circles/booking': page(() => import('./pages/BookingPage.vue'), {
    query: `circleId=101&expertId=${expertId}`,
  }),
}
