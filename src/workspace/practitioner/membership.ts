import { navigate } from '@/core/navigation/navigation'
import { confirm } from '@/platform/dialogs'

export const openMembership = () => navigate('/pkg-workspace/pro/index')

/** Says what could not be done, and leads to the membership that allows it. */
export async function offerMembership(title: string, message: string): Promise<void> {
  if (await confirm({ title, message, confirmText: '去开通', cancelText: '知道了' })) openMembership()
}
