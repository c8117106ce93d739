import { requireSession } from '@/classics/reader/requireSession'

/** Anybody may read. For all else a visitor is asked to sign in. */
export const mayUseAids = (): boolean => requireSession('登录后即可使用 AI 解读、书签、笔记等功能')
