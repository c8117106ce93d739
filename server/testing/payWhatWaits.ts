import { ledger } from '@server/base/ledger'
import { channelPayments, charge, findPayable } from '@server/payments/payments'

/** Pays all that WeChat and Alipay would take, and answers every movement of yuan that has been booked so far. */
export function payWhatWaits(): number[] {
  for (const payment of channelPayments.records)
    if (payment.state === 'WAITING' && findPayable(payment).isOpen) charge(payment)
  return ledger.records.filter(({ currency }) => currency === 'yuan').map(({ amount }) => amount)
}
