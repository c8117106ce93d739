import '@server/circles/browse/selling'
import { findAccount, memberId } from '@server/base/accounts'
import { findAppleOffer, findDirectOffer } from '@server/payments/apple/products'
import { expect, test } from 'vitest'

test('an early renewal through Apple is ordered at the price that Apple takes', () => {
  const { productId, orderType, price } = findDirectOffer('CIRCLE', '101', findAccount(memberId))
  expect([orderType, price]).toEqual(['CIRCLE_RENEW', findAppleOffer(productId)?.price])
})
