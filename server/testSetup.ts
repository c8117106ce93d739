import { beforeEach } from 'vitest'
import { resetRecords } from './records'

beforeEach(resetRecords)
