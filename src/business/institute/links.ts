import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

/** By the id of the membership, or of the person. */
export const openMember = (id: string) => navigate(path`/institute/members/${id}`)

export const openApplication = () => navigate('/institute/member-apply')

export const openGroupCircle = (circleId: string) => navigate(path`/pkg-circle/circles/detail?id=${circleId}`)
