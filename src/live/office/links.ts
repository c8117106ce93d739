import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

export const createRoom = () => navigate('/pkg-live/create/index')

export const editRoom = (id: string) => navigate(path`/pkg-live/create/index?id=${id}`)

export const openEarnings = () => navigate('/pkg-live/earnings/index')
