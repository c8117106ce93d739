import { taiyiPalaceNames, taiyiPalaceSpirits } from './palaces'

/** By palace: where its spirit's name comes from, and what the spirit governs. */
const origins: Record<string, [origin: string, office: string]> = {
  子: ['建子之月阳气初发，万物阴生', '动摇言语'],
  丑: ['建丑之月二阳用事，布育万物', '施恩育物'],
  艮: ['春冬将交阴阳气合，群物方生', '和集成就'],
  寅: ['建寅之月阳气大申，草木甲坼', '运用主宰'],
  卯: ['建卯之月万物皆出，自地丛生', '发挥'],
  辰: ['建辰之月雷动于天，阳气大盛', '危会兵曳'],
  巽: ['春夏将交暑气方至，光明发辉', '申命号令'],
  巳: ['建巳之月六阳大备，变化不测', '毁拆破废'],
  午: ['建午之月阳极阴生，火德炎烈', '光明威烈'],
  未: ['建未之月二阴渐长，寒暑循环', '阴私'],
  坤: ['夏秋将交阴气施令，杀伤万物', '刑罚'],
  申: ['建申之月金气始旺，肃杀初行', '传送迁移'],
  酉: ['建酉之月万物皆成，品类簇聚', '更易肃杀'],
  戌: ['建戌之月阳气不长，阴气用事', '危期兵丧'],
  乾: ['秋冬将交阴气将极，一阳暗孕', '命令'],
  亥: ['建亥之月群阳已尽，万物归藏', '计谋废弃'],
}

export const taiyiSpiritNotes = taiyiPalaceNames.map((palace, index) => {
  const spirit = taiyiPalaceSpirits[index]
  const [origin, office] = origins[palace]
  return { label: `${palace}神`, text: `曰${spirit}，${origin}，故曰${spirit}。主${office}事。` }
})
