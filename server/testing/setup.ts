import { resetRecords } from '@server/base/records'
import { beforeEach } from 'vitest'

beforeEach(resetRecords)
