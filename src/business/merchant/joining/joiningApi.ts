import { needRecord } from '@/core/server/recordReader'
import { getJson, getJsonSilent, getRecord, postJson, putJson } from '@/core/server/requestClient'
import type {
  ApplicationBody,
  MerchantAgreement,
  MerchantApplication,
  MerchantDepositInfo,
} from './application'

/** Null for somebody who has never applied, which the server tells only by the words of a refusal. */
export async function getMerchantApplication(silent = false): Promise<MerchantApplication | null> {
  try {
    const application = await (silent ? getJsonSilent : getJson)<MerchantApplication>('/merchant/application')
    return application && (needRecord(application) as MerchantApplication)
  } catch (error) {
    if (/404|未申请|未找到|不存在|Not Found/.test((error as Error).message)) return null
    throw error
  }
}

/** That a record exists does not say that it was handed in: an earlier try may have got no further. So it is revised. */
export async function saveApplication(body: ApplicationBody, exists: boolean): Promise<unknown> {
  const revise = () => putJson('/merchant/application', body)
  if (exists) return revise()
  try {
    return await postJson('/merchant/apply', body)
  } catch (error) {
    if ((error as Error).message.includes('已存在')) return revise()
    throw error
  }
}

export const submitForReview = () => postJson('/merchant/submit', {})

export const getMerchantAgreement = () => getRecord<MerchantAgreement>('/merchant/agreement-preview')

export const getMerchantDepositInfo = () => getRecord<MerchantDepositInfo>('/merchant/deposit-info')

export const signMerchantAgreement = ({ version }: MerchantAgreement) =>
  postJson('/merchant/sign-agreement', { version, agreed: true })
