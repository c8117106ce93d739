import { beijingNow } from '@server/base/beijingTime'
import type { ChartRecord } from '@server/charts/chartRecords'
import type { ReportType } from '@/charts/reports/chartReport'
import { writeBazhai } from './bazhai'
import { writeBazi } from './bazi'
import { writeDaliuren } from './daliuren'
import { writeJinkoujue } from './jinkoujue'
import { writeLiuyao } from './liuyao'
import { writeMeihua } from './meihua'
import { writeQimen, writeYinpan } from './qimen'
import type { Reading, Writer } from './reading'
import { writeXiaoliuren } from './xiaoliuren'
import { writeXuankong } from './xuankong'
import { writeYangpan } from './yangpan'
import { writeZiwei } from './ziwei'

/** One line for each tool whose charts are kept. */
export const writers: Record<string, Writer<never>> = {
  bazhai: writeBazhai,
  bazi: writeBazi,
  daliuren: writeDaliuren,
  jinkoujue: writeJinkoujue,
  liuyao: writeLiuyao,
  meihua: writeMeihua,
  qimen: writeQimen,
  xiaoliuren: writeXiaoliuren,
  xuankong: writeXuankong,
  yangpan: writeYangpan,
  yinpan: writeYinpan,
  ziwei: writeZiwei,
}

export type KeptChart = Pick<ChartRecord, 'tool' | 'body' | 'chart'>

export const readChart = ({ tool, body, chart }: KeptChart, reportType: ReportType): Reading =>
  writers[tool]({ chart: chart as never, body, reportType, year: beijingNow().year })
