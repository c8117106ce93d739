import { computed } from 'vue'
import { buildH5Link, findH5Link } from '@/content/sharing/share'
import { useAction } from '@/core/page/useAction'
import { getLedgerScope } from '@/core/purchaseIdentity/identities'
import { copyText } from '@/platform/clipboard'
import { confirm, toast, toastSuccess } from '@/platform/dialogs'
import { offerMembership } from '@/workspace/practitioner/membership'
import { conflicts } from '@/workspace/reports/report'
import { reportApi } from '@/workspace/reports/reportApi'
import { sharedReportPage } from '@/workspace/reports/reportLinks'
import { type Failure, runTask } from './runTask'
import type { WorkingCopy } from './useWorkingCopy'
import type { Writing } from './useWriting'

const failures = {
  delivering: {
    fallback: '生成失败',
    conflict: {
      signs: [conflicts.moved],
      title: '报告已有新版本',
      message: '另一设备修改了报告或交付状态。重新加载后请再次预览，再决定是否交付。',
    },
  },
  revoking: {
    fallback: '撤回失败',
    conflict: {
      signs: [conflicts.relinked],
      title: '交付链接已有变化',
      message: '另一设备已更新了交付状态，请重新加载后确认当前链接。',
    },
  },
  binding: { fallback: '原关联结果待核' },
} satisfies Record<string, Failure>

const mayDeliverBlank = (count: number) =>
  confirm({
    title: '报告还有空白章节',
    message: `有 ${count} 章尚未填写，客户会看到空白内容。确认仍要交付吗？`,
    confirmText: '仍要交付',
    cancelText: '继续编辑',
  })

/** The client's link, and the account that is bound to the report. */
export function useDelivery(copy: WorkingCopy, { isFree, saveEdits }: Writing) {
  const { id, report, task, isPro } = copy
  const copying = useAction()

  const findPage = () => sharedReportPage(report.value?.shareToken ?? '', getLedgerScope() === 'SANDBOX')
  const link = computed(() => report.value?.shareToken && findH5Link(findPage()))

  /** Nobody is to send a link that another device has revoked. */
  async function checkLink(token?: string) {
    const fresh = await reportApi.getPractitionerReport(id)
    if (report.value?.shareToken === token && fresh.shareToken !== token) copy.adopt(fresh)
    if (report.value?.shareToken !== token) throw new Error('交付链接已变化，请确认后再复制')
    return buildH5Link(findPage())
  }

  const copyLink = () =>
    copying.run(
      async () => {
        const checked = checkLink(report.value?.shareToken)
        const [, copied] = await Promise.allSettled([checked, copyText(checked)])
        await checked
        void toast(
          copied.status === 'fulfilled'
            ? '链接已复制，发给客户即可'
            : '未能自动复制，请点「复制链接」或长按链接',
        )
      },
      { fallback: '无法核对链接，请稍后重试' },
    )

  async function share() {
    const blank = report.value?.chapters.filter(({ body }) => !body.trim()).length
    if ((blank && !(await mayDeliverBlank(blank))) || !(await saveEdits('final'))) return
    if (!report.value?.updatedAt) throw new Error('报告版本缺失，请重新加载后再交付')
    const { shareToken, sharedAt } = await reportApi.shareReport(report.value)
    copy.amend({ shareToken, sharedAt, status: 'delivered' })
    void copyLink()
  }

  async function deliver() {
    if (!isFree()) return
    if (isPro.value) await runTask(copy, 'delivering', share, failures.delivering)
    else
      await offerMembership(
        '交付客户是会员功能',
        '开通工作台会员后，可生成只读链接交付客户，报告带你的品牌落款。',
      )
  }

  async function revoke() {
    const token = report.value?.shareToken
    if (!token || task.value) return
    const work = async () => {
      if (
        !(await confirm({
          title: '撤回交付链接',
          message: '撤回后客户将无法再打开这份报告。',
          isDangerous: true,
        }))
      )
        return
      const { shareToken, sharedAt, status, updatedAt } = await reportApi.revokeReportShare(id, token)
      copy.amend({
        shareToken,
        sharedAt,
        status,
        updatedAt,
        ...(!shareToken && { deliverySnapshot: undefined }),
      })
      void (shareToken ? toast('链接状态已更新') : toastSuccess('已撤回'))
    }
    await runTask(copy, 'revoking', work, failures.revoking)
  }

  async function bindRecipient() {
    const { version, recipientRequest: request } = report.value?.deliverySnapshot ?? { version: 0 }
    if (!request || task.value) return
    const message = `目标：${request.nickname}\n账号：${request.actorId}\n核对后本报告将绑定该账号并发放15分钟，不能任意改绑。`
    const work = async () => {
      if (!(await confirm({ title: '确认报告客户账号', message }))) return
      // Also after a refusal: another account may have asked since.
      await reportApi.confirmReportRecipient(id, request, version).finally(copy.content.load)
    }
    await runTask(copy, 'binding', work, failures.binding)
  }

  return { link, copyLink, deliver, revoke, bindRecipient }
}
