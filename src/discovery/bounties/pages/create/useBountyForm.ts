import { computed, ref, toRefs } from 'vue'
import { useHelpBeforeSending } from '@/content/chat/useHelpBeforeSending'
import { useUploads } from '@/content/uploads/useUploads'
import { readMoney } from '@/core/format'
import { navigate, returnTo } from '@/core/navigation/navigation'
import { useLeaveSoon } from '@/core/page/useLeaveSoon'
import { useStoredForm } from '@/core/page/useStoredForm'
import { failureText, isShortOfCoins } from '@/core/server/apiAnswer'
import { bountyApi } from '@/discovery/bounties/bountyApi'
import { confirm, toast, toastSuccess } from '@/platform/dialogs'

interface FormErrors {
  title?: string
  description?: string
  amount?: string
}

function checkText(text: string, shortest: number, missing: string, short: string): string | undefined {
  if (!text.trim()) return missing
  return text.trim().length < shortest ? short : undefined
}

function checkAmount(amount: number | undefined): string | undefined {
  if (amount === undefined) return '请输入整数金额'
  if (amount < 10) return '最低悬赏金额为 10 金币'
  return amount > 10_000 ? '最高悬赏金额为 10000 金币' : undefined
}

const blank = {
  title: '',
  description: '',
  images: [] as string[],
  category: 'GENERAL',
  preset: 100 as number | 'custom',
  customAmount: '',
}

export function useBountyForm(circleId?: string) {
  const draft = useStoredForm('draft:bounty', blank)
  const fields = toRefs(draft)
  const { title, description, images, category, preset, customAmount } = fields
  const uploads = useUploads()
  const typed = computed(() => readMoney(customAmount.value.trim() || '0'))
  /** Coins are whole: a fraction is cut off. Undefined for what is no number. */
  const asked = computed(() =>
    preset.value === 'custom' ? typed.value && Math.trunc(typed.value) : preset.value,
  )
  const amount = computed(() => asked.value ?? 0)
  const errors = ref<FormErrors>({})
  const isConfirming = ref(false)
  /** From the tap until the call has failed, or the page has gone. */
  const isSubmitting = ref(false)
  const leaveSoon = useLeaveSoon()
  const maySend = useHelpBeforeSending()

  async function review() {
    errors.value = {
      title: checkText(title.value, 10, '请填写悬赏标题', '标题至少10个字'),
      description: checkText(description.value, 20, '请填写问题描述', '描述至少20个字'),
      amount: checkAmount(asked.value),
    }
    if (uploads.obstacle) return toast(uploads.busy ? '图片上传中，请稍候' : uploads.obstacle)
    if (Object.values(errors.value).some(Boolean)) return
    isConfirming.value = await maySend(title.value, description.value)
  }

  async function tellFailure(error: Error) {
    if (isShortOfCoins(error)) return // the request client offers coins by itself
    if (!/余额|不足/.test(error.message)) return toast(failureText(error, '发布失败'))
    const message = `本次需 ${amount.value} 金币，余额不足，是否前往充值？`
    if (await confirm({ title: '金币余额不足', message, confirmText: '去充值' })) navigate('/wallet/recharge')
  }

  async function post() {
    if (isSubmitting.value) return
    isSubmitting.value = true
    const bountyCoin = amount.value
    try {
      const posted = await bountyApi.create({
        title: title.value.trim(),
        description: description.value.trim(),
        bountyCoin,
        category: category.value,
        images: images.value,
        circleId: circleId || undefined,
      })
      const held = posted?.bountyCoin ?? bountyCoin
      if (held === bountyCoin) void toastSuccess('发布成功，赏金已托管')
      else void toast(`这条悬赏此前已发布，托管的是 ${held} 金币`)
    } catch (error) {
      isSubmitting.value = false
      return void tellFailure(error as Error)
    } finally {
      isConfirming.value = false
    }
    Object.assign(draft, structuredClone(blank))
    await leaveSoon(() => returnTo('/pkg-bounty/index/index'), 800)
  }

  return { ...fields, amount, errors, isConfirming, isSubmitting, review, post }
}
