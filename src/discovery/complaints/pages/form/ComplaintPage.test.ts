import { screen } from '@testing-library/dom'
import { test, vi } from 'vitest'
import * as uploads from '@/core/server/uploads'
import * as pickers from '@/platform/pickers'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

test('a complaint goes out without a picture that did not arrive, and says so', async () => {
  const picture = (name: string) => pickers.toLocalFile(new File(['-'], name))
  vi.spyOn(pickers, 'pickImages').mockResolvedValue([picture('a.png'), picture('b.png')])
  vi.spyOn(pickers, 'shrinkImage').mockImplementation(async (file) => file)
  vi.spyOn(uploads, 'uploadImage').mockRejectedValueOnce(new Error('上传失败')).mockResolvedValue('/b.png')
  signIn()
  await visit('/pkg-report/index/index?targetType=product&targetId=5005')
  await press(/垃圾广告/, 'radio')
  await press('添加图片')
  await screen.findByRole('button', { name: '删除第 2 张截图' })
  await press('提交举报')
  await screen.findByText(/有 1 张截图上传失败/)
  await press('查看处理进度')
  await screen.findByText('平台正在核查')
})
