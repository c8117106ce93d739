import { invoices } from '@server/orders/invoices/invoices'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

test.each(['there', 'back'] as const)(
  'an invoice whose request is cut on its way %s is asked for once',
  async (way) => {
    signIn()
    const before = invoices.records.length
    await visit('/pkg-order/invoice/index')
    await press(/周易本义/, 'radio')
    await fill('个人姓名', '林砚')
    cutRoad('POST /finance/my/invoices', way)
    await press(/^提交申请/)
    if (way === 'there') {
      await screen.findByText(/网络/)
      await press(/^提交申请/)
    }
    await screen.findByText('申请已提交')
    expect(invoices.records).toHaveLength(before + 1)
  },
)
