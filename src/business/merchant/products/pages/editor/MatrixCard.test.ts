import { fireEvent, within } from '@testing-library/dom'
import { expect, onTestFinished, test } from 'vitest'
import { createApp, nextTick, reactive } from 'vue'
import MatrixCard from './MatrixCard.vue'
import { buildSkuMatrix } from './skuMatrix'
import '@/testing/screen'

test('a keystroke draws its own row again, and none of the others', async () => {
  const rows = reactive(buildSkuMatrix([{ name: '花样', values: [...'梅兰竹菊'], draft: '' }], []))
  const drawn: string[] = []
  const app = createApp(MatrixCard, { rows, isChecked: true }).mixin({
    updated() {
      if (this.$el.tagName === 'TR') drawn.push(this.$el.cells[0].textContent)
    },
  })
  const host = document.createElement('div')
  app.mount(host)
  onTestFinished(() => app.unmount())

  fireEvent.input(within(host).getByLabelText('竹 售价¥*'), { target: { value: '42' } })
  await nextTick()
  expect(host.textContent).toContain('¥42')
  expect(drawn).toEqual(['竹'])
})
