import { browseCalls } from './browseCalls'
import { officeCalls } from './officeCalls'
import { studioCalls } from './studioCalls'
import { createWatchCalls } from './watchCalls'

/** A page that polls a room makes its own, so that it begins without another's back-off. */
export const createLiveApi = () => ({ ...browseCalls, ...studioCalls, ...officeCalls, ...createWatchCalls() })

/** All that live pages ask of the server. */
export const liveApi = createLiveApi()
