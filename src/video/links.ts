import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

export const videoAddress = (id: string) => path`/video/${id}`
export const openVideo = (id: string) => navigate(videoAddress(id))
export const openPublishing = () => navigate('/videos/publish')
export const openEditing = (id: string) => navigate(path`/videos/publish?id=${id}`)
