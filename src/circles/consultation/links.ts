import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

export const questionAddress = (id: string) => path`/pkg-circle/circles/question-detail?id=${id}`

export const openQuestion = (id: string) => navigate(questionAddress(id))
export const openMyCalls = () => navigate('/pkg-circle/circles/my-calls')
export const openCallBill = (id: string) => navigate(path`/pkg-circle/circles/call-end?id=${id}`)
