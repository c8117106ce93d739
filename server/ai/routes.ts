import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { Hono } from 'hono'
import { describeQuota } from './quota'

export const routes = new Hono()

routes.get('/member/ai-quota', (c) => c.json(success(describeQuota(needUser(c)))))
