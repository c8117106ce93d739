import { refuseNext } from '@server/app'
import { classicistId, memberId, newcomerId, practitionerId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { calls } from '@server/circles/consultation/calls'
import { readPrices } from '@server/circles/consultation/experts'
import { declineQuestion, listQuestions, needQuestion } from '@server/circles/consultation/questions'
import { getCoins } from '@server/payments/coins'
import { fireEvent, screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath, redirectPage } from '@/core/navigation/navigation'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const open = (page: string) => visit(`/pkg-circle/circles/${page}`)
const shows = (text: string) => expect.poll(() => document.body.textContent).toContain(text)
const setPrice = (coins: number) => (readPrices('103', classicistId).questionPriceCoin = coins)
const reachesQuestion = () => expect.poll(currentPagePath).toContain('question-detail?id=')
const askAddress = `consult-ask?circleId=103&answererId=${classicistId}&priceCoin=1`
const readDraft = () => JSON.parse(localStorage.getItem(`draft:question:103:${classicistId}`) ?? '')

async function writeQuestion(asker = readerId) {
  signIn(asker)
  await open(askAddress)
  await fill('问题标题', ' 何谓忠恕 ')
  await fill('问题描述', '请分别说说。')
}

test.each<[string, () => unknown, object]>([
  ['as it was', () => {}, { title: '', description: '' }],
  [
    'with other words, which are kept,',
    () => fill('问题描述', '另一个问题。'),
    { description: '另一个问题。' },
  ],
  ['with another title, which is kept,', () => fill('问题标题', '何谓一贯'), { title: '何谓一贯' }],
  [
    'as a private one, which it is not,',
    () => fireEvent.click(screen.getByText('公开此问答')),
    { isPublic: false },
  ],
])(
  'a question whose answer was lost and that is sent again %s takes its coins once',
  async (_, change, kept) => {
    await writeQuestion()
    cutRoad('POST /question/ask', 'back')
    await press('确认支付 30 金币并提问')
    await screen.findByText(/网络/)
    await change()
    await press('确认支付 30 金币并提问')
    await reachesQuestion()
    expect(getCoins(readerId)).toBe(70)
    expect(readDraft()).toMatchObject(kept)
  },
)

test('the page that takes the coins names the time after which this expert’s asker has them back', async () => {
  signIn(readerId)
  await open(`consult-ask?circleId=101&answererId=${practitionerId}`)
  await shows('达人 24 小时内未回复将自动全额退还')
})

test('who has not joined the circle of an expert is led there, and finds the question again', async () => {
  await writeQuestion(newcomerId)
  await press('确认支付 30 金币并提问')
  await press('了解圈子')
  await expect.poll(currentPagePath).toBe('/pkg-circle/circles/preview?id=103')
  expect(readDraft().description).toBe('请分别说说。')
})

test('a question that arrives after its page was left is told of, and does not wait as a draft to be paid again', async () => {
  await writeQuestion()
  const road = holdRoad('POST /question/ask')
  await press('确认支付 30 金币并提问')
  const release = await road
  redirectPage('/pkg-circle/circles/my-calls')
  await expect.poll(() => document.body.textContent).not.toContain('担保规则')
  release()
  await shows('提问已送达')
  expect([getCoins(readerId), readDraft().description]).toEqual([70, ''])
})

test.each<[string, () => Promise<unknown>]>([
  [
    'while the form was open',
    async () => {
      await shows('确认支付 30')
      setPrice(50)
      await press(/^确认支付 30/)
    },
  ],
  [
    'between the last look and the question',
    async () => {
      const road = holdRoad('POST /question/ask')
      await press(/^确认支付 30/)
      const release = await road
      setPrice(50)
      release()
    },
  ],
])('a price that has risen %s is shown before it is paid', async (_, submit) => {
  await writeQuestion()
  await submit()
  await shows('达人报价已变化，请核对后重新提交')
  expect(getCoins(readerId)).toBe(100)
  await press('确认支付 50 金币并提问')
  await reachesQuestion()
  expect(listQuestions()[0]).toMatchObject({ title: '何谓忠恕', priceCoin: 50 })
})

test('an answer that comes too late is refused with the reason, and is not lost', async () => {
  signIn(practitionerId)
  await open('question-detail?id=9702')
  await fill('我的回答', '按真太阳时。')
  declineQuestion(needQuestion('9702'), '')
  await press('提交回答')
  await shows('该问题已退款，不能再处理')
  expect(screen.getByLabelText<HTMLTextAreaElement>('我的回答').value).toBe('按真太阳时。')
})

test('a price under ten coins is refused with the reason, and a proper one is saved for that circle alone', async () => {
  signIn(practitionerId)
  await open('expert-config?circleId=106')
  await press(/^提问价/)
  await press('自定义…')
  fireEvent.input(await screen.findByPlaceholderText('输入提问价（金币）'), { target: { value: '5' } })
  await press('确认')
  await shows('5 金币/次')
  await press('保存设置')
  await shows('提问价最低 10 金币')
  await press(/^提问价/)
  await press('100 金币/次')
  await shows('提问价100')
  await press('保存设置')
  await shows('已保存，立即生效')
  expect(['106', '101'].map((id) => readPrices(id, practitionerId).questionPriceCoin)).toEqual([100, 60])
})

test('the orders show what has come while the calls have failed, and add up once all is there', async () => {
  signIn(memberId)
  refuseNext('GET /consult-calls/my-page', new Refusal('服务繁忙'))
  await open('consult-orders')
  await shows('通话记录未加载：服务繁忙')
  await shows('150 金币已显示的已付及托管')
  await press('重试')
  await shows('350 金币咨询已付及托管')
})

test('a question that waits for the expert is listed once among the pending orders', async () => {
  signIn(practitionerId)
  await open('consult-orders?filter=pending')
  expect(await screen.findAllByText('月令藏干都不透，格局怎么取？')).toHaveLength(1)
})

test('the caller disputes and rates a call, also when the first reply is lost', async () => {
  signIn(memberId)
  await open('call-end?id=9801')
  await press(/^对时长或金额有异议/)
  await fill('申诉原因', '中途断了一分钟')
  await press('提交申诉')
  await shows('账单申诉已提交，平台核查中')
  await press('4 星', 'radio')
  await press('耐心细致', 'checkbox')
  await press('讲解清楚', 'checkbox')
  cutRoad('POST /consult-calls/9801/rate', 'back')
  await press('提交评价')
  await screen.findByText(/网络/)
  await press('提交评价')
  await shows('你已评价本次咨询')
  expect(calls.records[0]).toMatchObject({ rating: 4, ratingTags: '耐心细致,讲解清楚' })
})
