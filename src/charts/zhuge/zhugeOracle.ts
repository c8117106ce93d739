import { computeChart } from '@/charts/computeChart'
import { path } from '@/core/server/path'
import type { ZhugeResult } from './zhugeResult'

export const zhugeInputPath = '/pkg-paipan2/zhuge/index'
export const zhugeHeader = { title: '诸葛神数', subtitle: '随心三字 · 签由念起', share: true }

export const buildZhugePath = (input: string) => path`/pkg-paipan2/zhuge/result?input=${input}`

export const drawSign = (input: string) => computeChart<ZhugeResult>('zhuge', { input })

/** The characters are at fault, not the service: the message says which to change. */
export const isInputRefused = (message: string) => /康熙字典|三个汉字|参数/.test(message)
