import { Refusal } from '@server/base/answers'
import { needOwnOperator, type Operator } from '@server/business/partners/operators'
import { isActive } from '@server/business/partners/term'
import type { Context } from 'hono'

/** Whose term has ended may still read their figures, but no longer address the team. */
export function needOperatorInService(c: Context): Operator {
  const operator = needOwnOperator(c)
  if (!isActive(operator)) throw new Refusal('运营服务已到期或停用，暂不能进行此操作', 403, 403)
  return operator
}
