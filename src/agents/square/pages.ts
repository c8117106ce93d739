import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-agent/agents/index': page(() => import('./pages/square/SquarePage.vue')),
  'pkg-circle/circles/bots': page(() => import('./pages/bots/BotsPage.vue')),
  'pkg-agent/agents/ranking': page(() => import('./pages/ranking/RankingPage.vue')),
  'pkg-agent/agents/questions': page(() => import('./pages/QuestionsPage.vue')),
  'pkg-agent/agent/history': page(() => import('./pages/HistoryPage.vue')),
}
