/** The twelve heavenly generals of the six-ren schools: whether each is kind, and what it brings. */
const generals: Record<string, [isKind: boolean, brings: string]> = {
  贵人: [true, '有尊长出面'],
  腾蛇: [false, '多惊疑，夜里想得多'],
  朱雀: [false, '有文书消息，也有口舌'],
  六合: [true, '有人撮合，利于合作'],
  勾陈: [false, '被旧事拖住，或有争执'],
  青龙: [true, '有财喜'],
  天空: [false, '话多不实，须看凭据'],
  白虎: [false, '来势急，防伤损与奔波'],
  太常: [true, '有宴请、授职一类的常礼'],
  玄武: [false, '防遗失与欺瞒'],
  太阴: [true, '有人暗中照应'],
  天后: [true, '得女性或内眷之助'],
}

/** By its name, or by the one character that a board has room for. */
export function findGeneral(sign: string) {
  const name = Object.keys(generals).find((one) => one.includes(sign))!
  const [isKind, brings] = generals[name]
  return { name, isKind, brings }
}
