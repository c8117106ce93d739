import { navigate } from '@/core/navigation/navigation'
import { confirm } from '@/platform/dialogs'
import { certificationPage } from './certification'

/** Shows the way to the certification when a course was refused for lack of it. Any other failure is thrown again. */
export async function offerCertification(failure: unknown): Promise<void> {
  if (!(failure as Error).message.includes('讲师认证')) throw failure
  const message = '请先通过讲师认证后再发布课程。'
  if (await confirm({ title: '需讲师认证', message, confirmText: '去认证' })) navigate(certificationPage)
}
