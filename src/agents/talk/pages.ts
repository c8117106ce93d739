import { type PageTable, page } from '@/core/navigation/pageTable'

const query = 'id=b1000001-0000-0000-0000-000000000001'

export const pages: PageTable = {
  'pkg-agent/agent/chat': page(() => import('./pages/chat/AgentChatPage.vue'), { query }),
  'pkg-agent/agent/main': page(() => import('./pages/GuidePage.vue')),
  'pkg-agent/agent/customer-service': page(() => import('./pages/service/CustomerServicePage.vue')),
  'pkg-agent/bots/chat/index': page(() => import('./pages/bot-chat/BotChatPage.vue'), { query }),
}
