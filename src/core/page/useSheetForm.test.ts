import { practitionerId } from '@server/base/accounts'
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { readStorage } from '@/platform/storage'
import { showPage } from '@/testing/showPage'
import { signIn } from '@/testing/signIn'
import { useSheetForm } from './useSheetForm'

async function openPage() {
  let sheet!: ReturnType<typeof create>
  const create = () => useSheetForm('draft:case', () => ({ id: '', title: '', summary: '' }))
  await showPage(() => {
    sheet = create()
    return () => ''
  })
  return sheet
}

const record = { id: 'c1', title: '旧盘', summary: '' }

test('what was typed is there when the same form is opened again, off the device, until it was sent', async () => {
  const sheet = await openPage()
  sheet.open(record)
  sheet.form.summary = '当时断在秋天'
  expect(readStorage('draft:case')).toHaveProperty('form.summary', '当时断在秋天')
  const { requestId } = sheet
  sheet.isOpen = false
  expect(readStorage('draft:case')).toBeNull()

  sheet.open({ ...record })
  expect(sheet).toMatchObject({ requestId, form: { summary: '当时断在秋天' } })
  sheet.finish()
  sheet.open(record)
  expect(sheet.form).toEqual(record)
  expect(sheet.requestId).not.toBe(requestId)
})

test.each([
  ['another record', () => {}, { ...record, id: 'c2' }],
  ['a record that was saved elsewhere', () => {}, { ...record, title: '新名' }],
  ['another person', () => signIn(practitionerId), record],
])('nothing of it is shown for %s', async (_, change, opened) => {
  signIn()
  const sheet = await openPage()
  sheet.open(record)
  sheet.form.summary = '当时断在秋天'
  sheet.isOpen = false
  change()
  await nextTick()
  sheet.open(opened)
  expect(sheet.form).toEqual(opened)
})
