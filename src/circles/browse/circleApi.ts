import { listIn } from '@/core/server/listIn'
import { getJson } from '@/core/server/requestClient'
import { type MyJoinRequest, toMyJoinRequest } from './joinRequest'

export const circleApi = {
  async fetchMyJoinRequests(): Promise<MyJoinRequest[]> {
    const answer = await getJson('/circles/my-join-requests')
    return listIn<MyJoinRequest>(answer, 'data').map(toMyJoinRequest)
  },
}
