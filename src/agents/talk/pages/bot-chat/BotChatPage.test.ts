import { readerId } from '@server/base/accounts'
import { getCoins } from '@server/payments/coins'
import { callAs } from '@server/testing/callAs'
import { screen, waitFor } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { specialistAgentRoutes } from '@/content/chat/handOff'
import { navigate, redirectPage } from '@/core/navigation/navigation'
import { cutRoad, holdAnswer } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const trainer = specialistAgentRoutes.find(({ name }) => name === '象数思维训练师')?.id ?? ''
const page = `/pkg-agent/bots/chat/index?id=${trainer}`
const chat = `POST /bots/${trainer}/chat`

const lose = async () => {
  cutRoad(chat, 'back')
  await press('发送')
  await screen.findByText(/抱歉，回复失败/)
}
const waysToAskAgain = {
  'was lost, asked again by a tap,': async () => {
    await lose()
    await press('点击重试')
  },
  'was lost, asked again in the same words,': async () => {
    await lose()
    await fill('输入您的问题...', '元亨利贞')
    await press('发送')
  },
  'was not waited for, asked again on coming back,': async () => {
    const reached = holdAnswer(chat)
    await press('发送')
    const letGo = await reached
    await redirectPage('/mine/settings')
    await waitFor(() => expect(screen.queryByPlaceholderText('输入您的问题...')).toBeNull())
    letGo()
    navigate(page)
    await screen.findByDisplayValue('元亨利贞')
    await press('发送')
  },
}

test.each(Object.entries(waysToAskAgain))(
  'a paid question whose answer %s is charged once',
  async (_, askAgain) => {
    signIn(readerId)
    for (let use = 0; use < 3; use++) await callAs(readerId, chat, { query: '八卦是什么' })
    const coins = getCoins(readerId)
    await visit(`${page}&q=元亨利贞`)
    await screen.findByText(/6币/)
    await askAgain()
    await screen.findByText(/有两种读法/)
    expect(getCoins(readerId)).toBe(coins - 6)
  },
)
