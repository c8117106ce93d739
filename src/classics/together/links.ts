import { buildH5Link, findH5Link, type ShareTarget } from '@/content/sharing/share'
import { path } from '@/core/server/path'

export const createLink = '/pkg-classics/shared-reading/create'
export const myGroupsLink = '/pkg-classics/shared-reading/mine'

export const groupLink = (id: string) => path`/pkg-classics/shared-reading/detail?id=${id}`

interface Invitation {
  shareUrl?: string
  inviteToken?: string
}
const invitationPage = 'pkg-classics/shared-reading/invite'

/** The web address by which a friend joins. */
export const invitationUrl = async ({ shareUrl, inviteToken: token }: Invitation) =>
  shareUrl || buildH5Link(invitationPage, { token })
/** The same to look at: empty while it is unknown. */
export const shownInvitationUrl = ({ shareUrl, inviteToken: token }: Invitation) =>
  shareUrl || findH5Link(invitationPage, { token })

export const describeInvitation = (token: string, bookTitle: string, days?: number): ShareTarget => ({
  title: `${days ? `${days}天` : ''}共读《${bookTitle}》，就差你了！`,
  path: path`/pkg-classics/shared-reading/invite?token=${token}`,
})
