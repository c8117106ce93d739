import { practitionerId } from '@server/base/accounts'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { readStorage } from '@/platform/storage'
import { answer } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { useRevisedForm } from './useRevisedForm'

const first = { name: '旧名', story: '旧事', photos: ['a', 'b'] }

/** Opens the form anew, as after a reload, on what the server has by now. */
function open(loaded: typeof first) {
  const opened = effectScope(true).run(() =>
    useRevisedForm(() => 'draft:shop', { name: '', story: '', photos: [] as string[] }),
  )!
  void opened.begin(loaded)
  return opened
}

async function changeAndLeave() {
  const { form, unsaved } = open(first)
  expect(unsaved.cameBack).toBe(false)
  form.story = '半句'
  form.photos.pop()
  await nextTick()
  expect(unsaved).toMatchObject({ exist: true, cameBack: false })
}

test('unsaved changes come back and can be given up; all else follows the server', async () => {
  await changeAndLeave()
  const { form, unsaved } = open({ ...first, name: '新名' })
  expect(form).toEqual({ name: '新名', story: '半句', photos: ['a'] })
  expect(unsaved.cameBack).toBe(true)
  expect(screen.queryByText('内容已在别处更新')).toBeNull()

  unsaved.discard()
  expect(form).toEqual({ ...first, name: '新名' })
  expect(open(first).unsaved).toMatchObject({ exist: false, cameBack: false })
})

test.each([
  ['用新的', { name: '旧名', story: '新事', photos: ['a'] }],
  ['保留我的', { name: '旧名', story: '半句', photos: ['a'] }],
])('what somebody else has saved in the same field since is asked about: %s', async (choice, shown) => {
  await changeAndLeave()
  const { form } = open({ ...first, story: '新事' })
  expect(readStorage('draft:shop')).toHaveProperty('began.story', '旧事') // a reload would ask again
  await answer(choice)
  await expect.poll(() => ({ ...form })).toEqual(shown)
  expect({ ...open({ ...first, story: '新事' }).form }).toEqual(shown)
  expect(screen.queryByRole('button', { name: choice })).toBeNull()
})

test('the same words saved elsewhere are no change any more', async () => {
  await changeAndLeave()
  expect(open({ ...first, story: '半句', photos: ['a'] }).unsaved).toMatchObject({
    exist: false,
    cameBack: false,
  })
})

test('a save undoes nothing that others have saved while the form was open', async () => {
  const { form, save } = open(first)
  form.story = '半句'
  const sent: object[] = []
  const send = async (record: object) => sent.push(record)
  await save(async () => ({ ...first, name: '新名' }), send)
  form.story = '一句'
  const saving = save(async () => ({ ...first, name: '新名', story: '新事' }), send)
  await answer('用新的')
  await saving
  expect(sent).toEqual([
    { ...first, name: '新名', story: '半句' },
    { ...first, name: '新名', story: '新事' },
  ])
})

test('what one person has typed is not saved for another who signs in meanwhile', async () => {
  signIn()
  const { form, save } = open(first)
  form.story = '半句'
  const send = vi.fn()
  const read = async () => {
    signIn(practitionerId)
    return first
  }
  await expect(save(read, send)).rejects.toThrow('登录账号已变更')
  expect(send).not.toHaveBeenCalled()
})
