import { findByText, fireEvent, getByRole, queryByRole, waitFor } from '@testing-library/dom'
import { expect, onTestFinished, test } from 'vitest'
import { createApp, defineComponent, h, nextTick, ref } from 'vue'
import { confirm } from '@/platform/dialogs'
import { memoryHistory } from '@/platform/pageStack/history'
import PageStackView from '@/platform/pageStack/PageStackView.vue'
import { createPageStack } from '@/platform/pageStack/stack'
import AppNavBar from './AppNavBar.vue'
import BottomSheet from './BottomSheet.vue'
import '@/testing/screen'

/** Two pages; the upper one has a button and two sheets that it opens one over the other, and an inner view. */
async function openSheets(initialFocusSelector?: string) {
  const open = ref([false, false])
  const busy = ref(false)
  const isInside = ref(true)
  const page = defineComponent(() => () => [
    h('button', { onClick: () => (open.value = [true, false]) }, '选券'),
    ...['优惠券', '说明'].map((title, index) =>
      h(
        BottomSheet,
        {
          title,
          initialFocusSelector,
          busy: busy.value,
          show: open.value[index],
          'onUpdate:show': (show: boolean) => (open.value = open.value.with(index, show)),
        },
        () => h('button', { onClick: () => (open.value = [true, true]) }, `${title}里`),
      ),
    ),
    h(AppNavBar, { customBack: isInside.value, onBack: () => (isInside.value = false) }),
  ])
  const history = memoryHistory('/first')
  const load = async () => ({ default: page })
  const stack = createPageStack({
    pages: { first: load, second: load },
    entry: '/first',
    brokenPage: page,
    history,
  })
  const place = document.createElement('div')
  document.body.append(place)
  const app = createApp(PageStackView, { stack })
  app.mount(place)
  onTestFinished(() => {
    app.unmount()
    place.remove()
  })
  await stack.start()
  await stack.push('/second')

  const top = () => [...document.querySelectorAll<HTMLElement>('.page')].at(-1)!
  const press = async (name: string) => {
    const button = getByRole(top(), 'button', { name })
    button.focus()
    button.click()
    await nextTick()
    await nextTick()
  }
  await press('选券')
  await press('优惠券里')
  return { open, busy, isInside, stack, history, top }
}

const focused = () =>
  document.activeElement?.textContent || document.activeElement?.getAttribute('aria-label')

test('the focus stays in the top sheet and goes back to where it was', async () => {
  const { top } = await openSheets()
  expect(focused()).toBe('关闭')
  await fireEvent.keyDown(document.activeElement!, { key: 'Tab', shiftKey: true })
  expect(focused()).toBe('说明里')
  await fireEvent.keyDown(document.activeElement!, { key: 'Tab' })
  expect(focused()).toBe('关闭')

  fireEvent.keyDown(document.activeElement!, { key: 'Escape' })
  await waitFor(() => expect(focused()).toBe('优惠券里'))
  fireEvent.keyDown(document.activeElement!, { key: 'Escape' })
  await waitFor(() => expect(focused()).toBe('选券'))
  await waitFor(() => expect(queryByRole(top(), 'dialog')).toBeNull())
})

test('a question over a sheet takes the keys, and gives the focus back', async () => {
  const { open } = await openSheets()
  const answer = confirm({ message: '不用这张券？' })
  await findByText(document.body, '不用这张券？')
  await fireEvent.keyDown(document.activeElement!, { key: 'Tab' })
  expect(focused()).toBe('取消')
  fireEvent.keyDown(document.activeElement!, { key: 'Escape' })
  expect(await answer).toBe(false)
  expect(open.value).toEqual([true, true])
  expect(focused()).toBe('关闭')
})

test('the back key closes one sheet after the other, then does as the arrow, and closes none that is busy', async () => {
  const { open, busy, isInside, stack, history } = await openSheets()
  busy.value = true
  await nextTick()
  history.move(-1)
  await new Promise((resolve) => setTimeout(resolve))
  expect(open.value).toEqual([true, true])

  busy.value = false
  await nextTick()
  for (const left of [
    [true, false],
    [false, false],
  ]) {
    history.move(-1)
    await expect.poll(() => open.value).toEqual(left)
  }
  expect(isInside.value).toBe(true)
  history.move(-1)
  await expect.poll(() => isInside.value).toBe(false)
  expect(stack.currentPagePath()).toBe('/second')
  history.move(-1)
  await expect.poll(() => stack.currentPagePath()).toBe('/first')
})

test('a sheet that opens by itself leaves the focus to whoever is typing', async () => {
  const { open, top } = await openSheets()
  open.value = [false, false]
  const field = document.createElement('input')
  top().append(field)
  onTestFinished(() => field.remove())
  await nextTick()
  await nextTick()
  field.focus()
  fireEvent.input(field, { target: { value: '请问' } })
  open.value = [true, false]
  await waitFor(() => getByRole(top(), 'dialog'))
  await nextTick()
  expect(document.activeElement).toBe(field)
})

test('what has the focus first is looked for in the sheet, not in a question that was closed before', async () => {
  const { open } = await openSheets('.sheet button')
  open.value = [false, false]
  await nextTick()
  const question = document.createElement('div')
  question.innerHTML = '<div class="sheet"><button hidden>确定</button></div>'
  document.body.append(question)
  onTestFinished(() => question.remove())
  open.value = [true, false]
  await waitFor(() => expect(focused()).toBe('优惠券里'))
})
