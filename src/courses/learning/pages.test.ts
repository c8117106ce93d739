import { screen } from '@testing-library/dom'
import { test } from 'vitest'
import { visit } from '@/testing/visit'

test.each(['learn/index', 'certificate/index?id=1011'])(
  '%s offers a visitor the way to sign in',
  async (page) => {
    await visit(`/pkg-course/${page}`)
    await screen.findByRole('button', { name: '去登录' })
  },
)
