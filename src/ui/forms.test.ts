import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { type Component, h, ref } from 'vue'
import { fill, press } from '@/testing/fill'
import { showPage } from '@/testing/showPage'
import ChipChoice from './ChipChoice.vue'
import FormField from './FormField.vue'

test('a field tells its control what is wrong, until the person types', async () => {
  const error = ref<string | undefined>('请填写姓名')
  const props = { label: '收货人', hint: '用于签收', 'onUpdate:error': () => (error.value = undefined) }
  await showPage(
    () => () => h(FormField, { ...props, error: error.value }, () => h('input', { class: 'input' })),
  )
  const input = screen.getByRole('textbox', { name: '收货人', description: '请填写姓名' })
  expect(input.getAttribute('aria-invalid')).toBe('true')

  await fill('收货人', '陆')
  await screen.findByRole('textbox', { name: '收货人', description: '用于签收' })
  expect(input.getAttribute('aria-invalid')).toBe('false')
})

test.each([
  ['radio', '', '经'],
  ['checkbox', [], ['史']],
])('chips as %s leave alone what cannot be chosen', async (role, first, last) => {
  const chosen = ref<unknown>(first)
  const options = ['经', '史', { key: '子', label: '子', disabled: true }]
  const props = { options, label: '四部', 'onUpdate:modelValue': (now: unknown) => (chosen.value = now) }
  await showPage(() => () => h(ChipChoice as Component, { ...props, modelValue: chosen.value }))
  for (const name of ['经', '史', '经', '子']) await press(name, role)
  expect(chosen.value).toEqual(last)
})
