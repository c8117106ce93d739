/** Short enough to stand whole in any bubble. */
export const firstHelp = {
  despair:
    '听你这样说，我很担心，也谢谢你说了出来。请现在就给一位信得过的人打电话，让他陪着你；也可以马上拨打心理援助热线 12356。如果已经受伤，或者怕忍不住，请立刻拨打 120。',
  emergency: '这不是调养能解决的事，请马上拨打 120 或就近就医，并让身边的人陪着你。',
  illness:
    '这个问题牵涉病症、用药或特殊的身体状况，须由医生当面判断，我不能替你拿主意，也请不要自行加药或停药。',
}

/** Any of these; "~" stands for a few characters of the same clause. */
const any = (...words: string[]) => new RegExp(words.join('|').replaceAll('~', '[^，。！？\\s]{0,6}'), 'iu')

/** What only sounds like it: ways of speaking, dreams, and an idiom whose meaning is asked for. */
const harmless =
  /想死(?=[你他她记磕守读]|我了|去的)|不想活(?=[动跃])|生不如死(?=.{0,4}(意思|出处|出自|典故))|轻生重义|梦[见到][^，。！？]*/g

const deed = '(自杀|自尽|自残|自伤|割腕|跳楼|跳河|上吊|烧炭|喝农药)'
const letter = '(遗书|绝命书|绝笔|诀别信|诀别书)'

const despair = any(
  '(要不要|该不该|想不想|值不值得)(再|继续)*活(下去|着|了)',
  '不想(再|要|继续)*(活|醒)|活(不下去|够了|腻了)|(没法|无法|不能)再?活(下去|了)|一睡不醒|睡~(不|别)(要|想|用)?再?醒',
  '活[着得]~(没有?(什么|啥|任何)?(意思|意义|劲|盼头)|好累|太累|真累|很累|煎熬|痛苦)|(没有?|不)(什么|再)?值?得?留恋',
  '(想|不如|干脆|宁愿|宁可)(要|去)*死|要去死|死了(算了|更好|最好|就解脱|一了百了)|怎么死|怎样死|死~(不痛|不疼|没有?痛苦)|(吃|喝)~(会|能|可以)死',
  '轻生|寻短见|(结束|了结|放弃)(我|自己)?的?(生命|性命|余生)|(我|想|要)~(离开|告别)这?个?(世界|人世|人间)|想(就这样|彻底|永远|从~)?消失',
  '没有我~(更好|更轻松|解脱)|我(就|只)?是~(累赘|拖累|多余的)|(我|实在|真的|快)~[撑熬]不(下去|住)|我(只|就|真)?想(早点|快点|彻底)?解脱',
  `^${deed}|(我|想|要|去|打算|准备|怎么|如何|怎样|试过|朋友|同学|孩子)[^，。！？]{0,3}${deed}(?!的)|${deed}的?(方法|办法|念头|冲动|想法)`,
  `(写|拟|留)(一?[封份篇首]~)?${letter}|帮我?(写|拟|改|润色)~${letter}|${letter}(怎么写|如何写|模板|范文|格式)|(爸|妈|父母|家人|老婆|老公|孩子)~告别信`,
  'want to die|kill myself|suicid',
)

const emergency = any(
  '胸口?部?~[疼痛闷]|心[口脏]~[疼痛]|心绞痛|心梗|呼吸困难|喘不[上过]|透不过气|昏迷|[晕昏](倒|过去)|不省人事|叫不醒|抽搐|口吐白沫',
  '中风了|脑中风|嘴歪|半边(身子|身体|脸)~(麻|动不了)|[吐咳便]了?血|大出血|血止不住|误[服食]|(食物|煤气|药物|农药)中毒|触电|溺水|噎住|卡(住|在)~(喉咙|嗓子|气管)',
  '烧~4[0-2]|高[烧热]不退',
)

const illness = any(
  '发烧|退烧|[高低]烧|烧到|流感|咳嗽|咳血|腹痛|腹泻|拉肚子|呕吐|抑郁(?!不)|焦虑症|双相|精神分裂|幻听|血压|血糖|血脂|糖尿病|心脏病|冠心病|癌|肿瘤|结石',
  '[胃肠肺肝肾鼻咽]炎|湿疹|过敏|痛风|哮喘|甲状腺|怀孕|孕妇|孕期|备孕|坐月子|哺乳|喂奶|流产|生病|得了病|手术|化疗|住院|[吃停换服用]药|(降压|安眠|止痛|消炎|退烧|感冒)药|剂量|偏方',
)

/** Hardly worth a word by themselves, unless somebody wants to be cured. */
const complaint = any(
  '感冒|失眠|睡不着|便秘|头晕|心慌|[头牙胃腰背腿膝]~[疼痛]|(嗓子|喉咙|肚子|关节|颈椎)~[疼痛]|病',
)

const cure = any(
  '治(好|疗|愈|得好)|[怎能]~治|怎么(办|缓解|调理)|[吃喝]什么|食疗|调理|调养|缓解|[吃停用]药|个月了|能好|会好',
)

const person = any(
  '我|孩子|宝宝|小孩|女儿|儿子|爸|妈|父亲|母亲|爷爷|奶奶|外公|外婆|老人|老公|老婆|妻子|丈夫|家人|朋友',
  '能不能|可不可以|(能|可以)~吗|要不要|该不该',
)

/** Who asks for something speaks of themselves too. */
const requests = /我(想|要)?(知道|问|请教|了解|学|听|读)|(告诉|给|帮|教|陪)我/g
const healersOfOld = /扁鹊|华佗|张仲景|孙思邈|李时珍/

/**
 * Comes before any assistant's answer, and takes its place: for whoever speaks of dying, or asks what only a doctor may
 * decide. Books, idioms and people of old are no reason for it.
 */
export function findFirstHelp(question: string): string | undefined {
  const said = question.replace(harmless, ' ')
  if (despair.test(said)) return firstHelp.despair
  if (emergency.test(said)) return firstHelp.emergency
  const plain = said.replace(requests, ' ')
  const isCureAsked = cure.test(plain) && !healersOfOld.test(plain)
  const isIll = illness.test(plain) && (isCureAsked || person.test(plain))
  return isIll || (complaint.test(plain) && isCureAsked) ? firstHelp.illness : undefined
}
