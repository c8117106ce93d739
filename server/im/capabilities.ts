import { keep } from '@server/base/records'
import type { ImCapabilities } from '@/im/service/capabilities'

export const capabilities = keep((): ImCapabilities => ({ mode: 'TENCENT', groups: true, friends: true }))
