import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

/** With a name and a picture the chat shows them before the other has said anything. */
export const openChat = (userId: string, name = '', avatar = '') =>
  navigate(path`/pkg-im/im/chat/index?targetId=${userId}&name=${name}&avatar=${avatar}`)
export const openGroupChat = (groupId: string) => navigate(path`/im/group-chat/${groupId}`)
export const openGroupDetail = (groupId: string) => navigate(path`/im/group-detail/${groupId}`)
export const openPerson = (userId: string) => navigate(path`/user/${userId}`)
export const openConversations = () => navigate('/im/conversations')
export const openGroupList = () => navigate('/im/group-list')
export const openCircles = () => navigate('/pages/circles/index')
