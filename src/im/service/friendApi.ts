import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, postJson } from '@/core/server/requestClient'
import { type FriendRequest, type ServerFriend, toFriend, toFriendApplication } from '@/im/friend'
import { needCapability } from './capabilities'
import { getChatSdkClient } from './chatSdkClient'

const chat = getChatSdkClient()

/** The friends are the server's, the requests the chat service's. */
export const friendApi = {
  async getFriends() {
    await needCapability('friends', 'IM 好友功能将在腾讯 IM 开通后启用；关注关系不受影响')
    return listIn<ServerFriend>(await getJson('/im/friends'), 'friends').map(toFriend)
  },

  /** The service forgets a request with its answer, so none comes as processed. */
  async getFriendRequests() {
    await needCapability('friends', '好友申请功能将在腾讯 IM 开通后启用')
    const pending = (await chat.getFriendApplications()).map(toFriendApplication)
    await chat.markFriendApplicationsRead()
    return { pending, processed: [] as FriendRequest[], totalPending: pending.length }
  },

  handleFriendRequest: chat.handleFriendApplication,

  async addFriend(toUserId: string, remark?: string): Promise<void> {
    await needCapability('friends', '好友功能将在腾讯 IM 开通后启用，可先关注对方或发送站内私信')
    await postJson('/im/friends', { toUserId, remark })
  },

  async removeFriend(userId: string): Promise<void> {
    await needCapability('friends', '好友功能尚未启用')
    await deleteJson(path`/im/friends/${userId}`)
  },
}
