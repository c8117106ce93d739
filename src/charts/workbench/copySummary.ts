import { BrandConfig } from '@/core/brandConfig'
import { copyText } from '@/platform/clipboard'
import { toast } from '@/platform/dialogs'

/** Copies a chart in words, signed by the app. Lines that are empty are left out. */
export async function copySummary(
  lines: (string | false | undefined)[],
  done = '盘面摘要已复制',
): Promise<void> {
  const signature = `—— 来自${BrandConfig.nameShort} · 专业排盘工具`
  try {
    await copyText([...lines.filter(Boolean), signature].join('\n'))
    void toast(done)
  } catch {
    void toast('复制失败，请稍后重试')
  }
}
