import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-im/im/conversations/index': page(() => import('./pages/conversations/ConversationsPage.vue')),
  'pkg-im/im/chat/index': page(() => import('./pages/chat/ChatPage.vue'), {
    query: 'id=0b6f3d52-8c1e-4a57-9d34-5e2a7c90b107',
  }),
  'pkg-im/im/group-chat/index': page(() => import('./pages/chat/GroupChatPage.vue'), { query: 'id=MD103' }),
  'pkg-im/im/messages/index': page(() => import('./pages/message-centre/MessageCentrePage.vue')),
  'pkg-im/im/contacts/index': page(() => import('./pages/friends/ContactsPage.vue')),
  'pkg-im/im/add-friend/index': page(() => import('./pages/friends/AddFriendPage.vue')),
  'pkg-im/im/friend-requests/index': page(() => import('./pages/friends/FriendRequestsPage.vue')),
  'pkg-im/im/group-list/index': page(() => import('./pages/groups/GroupListPage.vue')),
  'pkg-im/im/create-group/index': page(() => import('./pages/groups/CreateGroupPage.vue')),
  'pkg-im/im/group-detail/index': page(() => import('./pages/groups/GroupDetailPage.vue'), {
    query: 'id=MD103',
    visitor: '13800000006',
  }),
}
