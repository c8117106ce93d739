import { type KindName, thingKinds } from '@/account/activity/thingKinds'
import { tryPage } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'
import { toast } from '@/platform/dialogs'

/** Opens the page of a listed thing, or says that it has none. */
export function openThing(thing?: { type: KindName; id: string }, noPage = '该内容暂不支持跳转'): void {
  const page = thing?.id && thingKinds[thing.type].page
  if (thing && page) tryPage(page + path`?id=${thing.id}`).catch(() => toast('打开失败'))
  else void toast(noPage)
}
