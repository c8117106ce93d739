import { buildH5Link, type ShareTarget } from '@/content/sharing/share'
import { path } from '@/core/server/path'

export const createLink = '/pkg-classics/shared-reading/create'
export const myGroupsLink = '/pkg-classics/shared-reading/mine'

export const groupLink = (id: string) => path`/pkg-classics/shared-reading/detail?id=${id}`

/** The web address by which a friend joins. */
export const invitationUrl = ({ shareUrl, inviteToken }: { shareUrl?: string; inviteToken?: string }) =>
  shareUrl || buildH5Link('pkg-classics/shared-reading/invite', { token: inviteToken })

export const describeInvitation = (token: string, bookTitle: string, days?: number): ShareTarget => ({
  title: `${days ? `${days}天` : ''}共读《${bookTitle}》，就差你了！`,
  path: path`/pkg-classics/shared-reading/invite?token=${token}`,
})
