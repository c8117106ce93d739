import { storage } from '@/platform/storage'

/**
 * Call it before a person leaves for WeChat's web authorisation. `public/wechat-callback.html`, where they come back,
 * passes a code on only with this state. Throws when the storage is full: then nobody should leave.
 */
export const rememberWechatState = (state: string) => storage.set('wechat:state', state)
