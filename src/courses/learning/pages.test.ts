import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { screen } from '@testing-library/dom'
import { test } from 'vitest'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

test.each(['learn/index', 'certificate/index?id=1011'])(
  '%s offers a visitor the way to sign in',
  async (page) => {
    await visit(`/pkg-course/${page}`)
    await screen.findByRole('button', { name: '去登录' })
  },
)

test.each([
  ['1003', undefined, '证书暂未生成'],
  ['1011', new Refusal('服务繁忙', 500, 500), '加载失败'],
])('the certificate of %s, with the server saying %s: %s', async (id, fault, title) => {
  signIn()
  if (fault) refuseNext('GET /courses/1011/certificate', fault)
  await visit(`/pkg-course/certificate/index?id=${id}`)
  await screen.findByText(title)
})
