import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { readStorage } from '@/platform/storage'
import { visit } from '@/testing/visit'

test.each([
  ['/pkg-course/detail/index?id=1003', 'GET /courses/1003/rating', '周易六十四卦精读'],
  ['/pkg-mall/product/detail?id=5001', 'GET /shop/products/5001/reviews', '立即购买'],
])('a visitor stays on %s when the server asks who they are for %s', async (address, call, sight) => {
  refuseNext(call, new Refusal('请先登录', 401, 401))
  await visit(address)
  await screen.findAllByText(sight)
  expect(readStorage('login:redirect')).toBeNull()
})
