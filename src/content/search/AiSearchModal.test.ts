import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import { holdRoad } from '@/testing/cutRoad'
import { showPage } from '@/testing/showPage'
import { signIn } from '@/testing/signIn'
import AiSearchModal from './AiSearchModal.vue'
import { isAllowedGuideLink } from './searchGuide'

const isOpen = ref(true)

async function ask() {
  isOpen.value = true
  await showPage(() => () => h(AiSearchModal, { isOpen: isOpen.value }))
  screen.getByRole('button', { name: '快捷提问：八字如何入门' }).click()
}

test.each([
  ['/pkg-circle/circles/detail?id=101', true],
  ['/pkg-circle/circles/detail?id=101&paymentSuccess=1', false],
  ['/pkg-circle/circles/detail?id=', false],
  ['/pkg-shop/checkout/index?id=1', false],
  ['https://example.com/pkg-course/detail/index?id=1', false],
])('a card may lead to %s: %s', (target, isAllowed) => expect(isAllowedGuideLink(target)).toBe(isAllowed))

test.each([
  ['a member', () => signIn(), /排八字之前.*里说/],
  ['a visitor', () => {}, '登录后问云竹'],
  [
    'a member, while the AI is down',
    () => {
      signIn()
      refuseNext('POST /search/ai', new Refusal('服务繁忙'))
    },
    '回答暂时不可用，先看看找到的相关内容。',
  ],
])('%s gets cards', async (_, prepare, said) => {
  prepare()
  await ask()
  await screen.findByText(said)
  screen.getByText('在墨灯继续了解')
})

test('an answer that comes after closing is dropped, and the question stays', async () => {
  signIn()
  const held = holdRoad('POST /search/ai')
  await ask()
  const letGo = await held
  isOpen.value = false
  await nextTick()
  isOpen.value = true
  letGo()
  await vi.mocked(fetch).mock.results.at(-1)?.value
  await new Promise((resolve) => setTimeout(resolve, 50))
  screen.getByRole('button', { name: '快捷提问：如何看风水' })
  screen.getByDisplayValue('八字如何入门')
})
