export type NumberKindId = 'phone' | 'plate' | 'birth' | 'custom'

interface NumberInputKind {
  label: string
  placeholder: string
  hint: string
  /** Of the text that the field keeps. */
  length: number
}

/** In the order of the tabs. */
export const numberInputKinds: Record<NumberKindId, NumberInputKind> = {
  phone: {
    label: '手机号',
    placeholder: '请输入手机号',
    hint: '11 位手机号，从第 2 位起两两分析',
    length: 11,
  },
  plate: {
    label: '车牌号',
    placeholder: '请输入车牌号（如京A12345）',
    hint: '自动提取车牌中的数字部分',
    length: 8,
  },
  birth: {
    label: '生日',
    placeholder: '请输入出生日期（如19900520）',
    hint: '8 位出生日期，生命灵数解读最准确',
    length: 8,
  },
  custom: {
    label: '自定义',
    placeholder: '请输入任意对你有意义的数字',
    hint: '门牌号、工号、纪念日……皆可解读',
    length: 20,
  },
}

/** What the field keeps of a typed or pasted text. */
export const filterNumberInput = (kind: NumberKindId, text: string) =>
  text
    .replace(kind === 'plate' ? /[^A-Za-z0-9\u4e00-\u9fa5·]/g : /\D/g, '')
    .slice(0, numberInputKinds[kind].length)

/** The digits of the text, and why they cannot be read when that is so. */
export function validateNumberInput(kind: NumberKindId, text: string): { digits: string; error?: string } {
  const digits = text.replace(/\D/g, '')
  const onlyZeros = /[1-9]/.test(digits) ? undefined : '数字不能全为 0，请输入包含 1–9 的数字'
  return { digits, error: findFormError(kind, digits) ?? onlyZeros }
}

function findFormError(kind: NumberKindId, digits: string): string | undefined {
  if (kind === 'phone') return /^1\d{10}$/.test(digits) ? undefined : '请输入 11 位手机号'
  if (kind === 'birth') {
    if (digits.length !== 8) return '请输入 8 位出生日期，如 19900520'
    return /(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])$/.test(digits) ? undefined : '日期不合法，请检查月份与日期'
  }
  if (digits.length < 2) return '至少需要 2 位数字'
  return digits.length > 20 ? '最多支持 20 位数字' : undefined
}
