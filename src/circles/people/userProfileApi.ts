import type { SentOffer } from '@/circles/browse/membership'
import { followUser, unfollowUser } from '@/content/reactions/reactionApi'
import { isNotFound } from '@/core/server/apiAnswer'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getRecord } from '@/core/server/requestClient'
import {
  type PublishedItem,
  type SentProfile,
  toPublicProfile,
  toPublishedItem,
  toUserExpertService,
} from './publicProfile'

export const userProfileApi = {
  getProfile: async (userId: string) =>
    toPublicProfile(userId, await getRecord<SentProfile>(path`/users/${userId}/public-profile`)),

  /** Of all kinds, the newest first. A server that does not list them yet has none. */
  async getPosts(userId: string): Promise<PublishedItem[]> {
    const answer = await getJson(path`/users/${userId}/published`).catch((error) =>
      isNotFound(error) ? [] : Promise.reject(error),
    )
    return listIn(answer, 'list').map(toPublishedItem)
  },

  follow: followUser,
  unfollow: unfollowUser,
}

/** Never rejects: offers that cannot be read are none. */
export async function fetchExpertServicesByUser(userId: string) {
  const answer = await getJson(path`/circles/expert-services/by-user/${userId}`).catch(() => [])
  return listIn<SentOffer>(answer, 'data').map(toUserExpertService)
}
