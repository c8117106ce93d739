import { accountApi } from '@/account/profile/accountApi'
import { path } from '@/core/server/path'
import { getJsonPage } from '@/core/server/requestClient'

export interface InvitationRecord {
  id: string
  maskedName: string
  registeredAt: string
  status: string
}

export const invitationApi = {
  records: (page = 1) => getJsonPage<InvitationRecord>(path`/auth/invitations?page=${page}&pageSize=20`),

  async myId(): Promise<string> {
    const id = await accountApi.getMyUserId()
    if (!id) throw new Error('暂无法确认邀请身份，请重新登录')
    return id
  },
}
