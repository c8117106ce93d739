import { classics } from '@server/catalogue/classics'
import { readTable } from '@server/charts/characters'
import { expect, test } from 'vitest'
import { findReadings } from './readings'
import table from './readings.txt?raw'
import { readParagraphs } from './texts'

/** Each reading stands after its character. They follow the old glosses and annotated editions. */
const places: [book: string, phrases: string][] = [
  [
    '周易',
    `亢kàng龙有悔 君子以向xiàng 舍shě车而徒 中zhōng行独复 拂fú经于丘 枯杨生华huā 丧sàng羊于易 君子以施shī
    独行xíng遇雨 其行次且jū 牵羊悔亡wáng 我仇qiú有疾 日中zhōng见斗 丧sàng其童仆 多识zhì前言 繻rú有衣袽`,
  ],
  [
    '论语',
    `为仁之本与yú 道dǎo千乘shèng之国 相xiàng维辟bì公 趋而辟bì之 吾不与yù祭 朋友数shuò斯疏 事君数shuò
    从事而亟qì失时 乐yuè其可知zhī也 从者见xiàn之 有道则见xiàn 师冕见xiàn 少shào者怀之 吾少shào也贱
    少shào之时 亡wú而为wéi有 见齐zī衰cuī者 敝缊yùn袍 摄齐zī升堂 子路行hàng行hàng如也 夫fú人不言
    夫fú我则不暇 有荷hè蒉 以杖荷hè蓧 女rǔ为wéi周南 于女rǔ安乎 恶wù紫之夺朱 君子亦有恶wù乎 没mò阶趋进
    疾没mò世 被pī发fà左衽 参shēn乎 参shēn也鲁 以为wéi己任rèn 宰予yǔ昼寝 不亦乐lè乎 抑与之与yú
    如切qiē如磋 子张学干gān 奚其为为wéi 诸夏之亡wú 王孙贾jiǎ问 贡欲去告gù 氏有三归guī 天将jiāng以夫
    盖gài有之矣 而耻恶衣yī 放fǎng于利而 失之者鲜xiǎn 兄之子妻qì 乘chéng桴浮于 千乘shèng之国 闻一以知zhī
    必以告gào新 不知zhī所以 子骍且角jiǎo 行xíng不由径 仁者先难nán 知zhì者乐水 学而不厌yàn 尔有是夫fú
    好hào谋而成 不图为乐yuè 叔齐qí何人 饭疏食sì饮 加我数shù年 魋其如予yú 盖有不知zhī 子见齐衰cuī
    由之行xíng诈 无宁nìng死于 韫椟而藏cáng 我待贾jià者 衣敝缊yùn袍 与yú与如也 揖所与yǔ立 子路共gǒng之 偏其反fān而
    行行hàng如也 问闻斯行xíng 弑父fù与君 夫fū子哂之 冠guàn者五六 请事斯语yǔ 亦祇zhǐ以异 胜残去杀shā
    速则不达dá 乡xiāng党称弟 敢问其次cì 朋友切切qiè 可以为wéi难 世叔讨论lùn 齐qí桓公正 奚而不丧sàng
    告gào于哀公 而过其行xíng 高宗谅liáng阴ān 夫fú何为哉 夫然后行xíng 孙xùn以出之 辞达dá而已 且qiě尔言过
    之而必为wéi 吾恐季孙sūn 乐yào多贤友 陈chén亢问于 陈亢gāng退而 夫人自称chēng 夫fú召我者 好知zhì不好
    多识shí于鸟 恶wù利口之 将jiāng命者出 子见夫fū子 景伯以告gào 下之民归guī 正其衣冠guān 令色足jù恭`,
  ],
  [
    '道德经',
    `夫fú礼者 夫fú慈以战则胜 为wéi无为wéi 处chǔ众人之所恶wù 能为wéi雌乎 为wéi天下溪 长zhǎng而不宰
    强qiǎng为wéi之名 揣chuǎi而锐之 乐yuè与饵 周行xíng而不殆 以观其徼jiào 长cháng短相形 天地之间jiān
    令人心发fā 累léi累兮若 吾何以知zhī 下莫能与yǔ 跨者不行xíng 虽有荣观guàn 是乐杀shā人 夫乐lè杀人
    杀shā人之众 强qiáng行者有 夫莫mò之命 以知zhī其子 复归guī其明 唯施yí是畏 服谓之重chóng 图难nán于其
    常知稽jī式 为百谷王wáng 舍shě后且先 无厌yā其所 使有什伯bǎi 既以为wèi人`,
  ],
  [
    '诗经',
    '自牧归kuì荑tí 宁nìng不嗣音 挑tāo兮达tà兮 示我周行háng 爱而不见jiàn 永以为好hǎo 挑tāo兮达兮 灼灼其华huā',
  ],
  [
    '庄子',
    `我决xuè起而飞 抢qiāng榆枋 朝zhāo菌 恶wū乎待哉 淖chuò约若处chǔ子 不知其几jǐ 适shì莽苍者 虫又何知zhī
    其名为wéi鲲 彼且qiě奚适 未数shuò数然 吾将为wèi名 予yú无所用 大而无当dàng 子藐姑射yè 贻我大瓠hù
    我世世为wéi 而忧其瓠huò 曲而不中zhòng 以候敖áo者 砉然向xiǎng然 莫不中zhòng音 始臣之解jiě
    怵然为wèi戒 秦失yì吊之 是帝之县xuán`,
  ],
  ['孟子', '傅说yuè举 法家拂bì士 而王wàng天下 不为wéi不多 苟为wéi后义 子有三乐lè 天下不与yù 空kòng乏其身'],
  [
    '大学',
    `没mò世不忘 如恶wù恶è臭xiù 此之谓自谦qiè 心广体胖pán 有絜xié矩之道 以身发fā财 以修身为wéi
    道盛shèng德至 之谓自谦qiè 子而后厌yǎn 哀矜而辟pì 而知其恶è 宜兄宜弟dì 之所好好hào 百乘shèng之家
    不畜xù聚敛 彼为wéi善之`,
  ],
  [
    '中庸',
    `王wàng天下有三重 用其中zhōng于 子路问强qiáng 天下莫mò能 亦勿施shī于 行险以徼jiǎo 射shè有似乎
    兄弟dì既翕 兄弟既jì翕 不可度duó思 其达dá孝矣 故为wéi政在 或安而行xíng 既廪称chèn事 行xíng前定则
    宝藏zàng兴焉 辟pì如四时 齐zhāi庄中正 民莫不说yuè 霜露所队zhuì 为wéi能经纶`,
  ],
  ['史记', '舜目盖重chóng瞳子 不可胜数shǔ 怨王wáng侯叛 五年卒亡wáng 观guān仲尼庙 孔子布衣yī 艺者折中zhōng'],
  ['左传', '共gōng其乏困 其乡xiāng人曰 民弗从cóng也'],
  [
    '孙子兵法',
    `卷juǎn甲而趋 将jiàng莫不闻 强qiáng而避之 公家之费fèi 军既惑且qiě 斗dòu众如斗 胜负见xiàn矣 敌必从cóng之 后处chǔ战地
    敌不知zhī其 以吾度duó之 交和hé而舍 沮jù泽之形 视不相xiāng见 无邀正正zhèng 堂堂之陈zhèn 夫fú惟无虑
    故可与yǔ之 击其中zhōng则 同舟而济jì 是故不争zhēng 并敌一向xiàng 以决jué战事 久暴pù师 处军相xiàng敌 凡此四宿xiù 火发fā上风
    可验于度dù 以上智为wéi 信shēn己之私 务可信shēn也 诸侯之难nàn至矣`,
  ],
  ['黄帝内经', '被pī发fà缓形 万物华huā实 秋气之应yìng 使气亟qì夺 邪xié害空窍'],
  [
    '楚辞',
    `被pī犀甲 躐余行háng 援玉枹fú 沧浪láng之水 受物之汶mén汶mén 曾céng枝剡棘 类任rèn道兮 纷缊yūn宜修
    置以为wéi像 者必振衣yī 物之汶汶mén`,
  ],
  ['陶渊明集', '便要yāo还huán家 辄题数shù句 仿佛fú若有 桑竹之属shǔ 中往来种zhòng 男女衣着zhuó 杀鸡作食shí'],
  ['东坡乐府', '还huán酹江月 乱石穿空kōng 羽扇纶guān巾 天上宫阙què 纵使相逢féng'],
  ['漱玉词', '一种zhǒng相思 守着zhe窗儿 梧桐更gèng兼'],
  ['心经', '波罗揭jiē谛'],
  ['金刚经', '给jǐ孤独园 优婆塞sāi 著zhuó衣持钵 诸相非相xiàng 量阿僧祇qí 为人演说shuō'],
  ['滴天髓', '衰shuāi而不穷 合戊见jiàn火'],
  ['子平真诠', '是为少阴yīn 为少阴少shào'],
  ['茶经', '者生百济jì'],
  [
    '千字文',
    `率shuài宾归王 盖此身发fà 辰宿xiù列张 如松之盛shèng 府罗将jiàng相 佐时阿ē衡 雁门紫塞sài 渠荷hé的历
    陈chén根委翳 属zhǔ耳垣墙 丙舍傍páng启`,
  ],
  [
    '孝经',
    `参shēn不敏 吾语yù汝 若夫fú慈爱 有至德要yào 非先王wáng之 之以礼乐yuè 于公侯伯bó 孝莫mò大于 不失shī其家
    明王事父fù`,
  ],
  ['三字经', '弟tì于长zhǎng'],
]

test.each(places)('%s is read as its sense asks', async (_book, phrases) => {
  const wrong: string[] = []
  for (const phrase of phrases.split(/\s+/)) {
    const asked = [...phrase.matchAll(/\p{sc=Han}(\P{sc=Han}*)/gu)].map(([, reading]) => reading)
    const ways = await findReadings(phrase.replace(/\P{sc=Han}/gu, ''))
    const isRight = ways.every((way) => asked.every((reading, index) => !reading || reading === way[index]))
    if (!ways.length || !isRight) wrong.push(`${phrase}: ${ways.join(' / ')}`)
  }
  expect(wrong).toEqual([])
})

test('every exception stands in its book, and no two ask for different readings of one character', async () => {
  const astray: string[] = []
  for (const [[name], ...rows] of table.split(/^# /m).slice(1).map(readTable)) {
    const paragraphs = await readParagraphs(classics.records.filter((book) => book.name === name))
    const text = paragraphs.map((paragraph) => paragraph.text).join('\n')
    const decided = new Map<number, string>()
    for (const [character, reading, contexts] of rows)
      for (const context of contexts.split(' ')) {
        const found = [...text.matchAll(new RegExp(context.replace('_', character), 'g'))]
        const places = found.map(({ index }) => index + context.indexOf('_'))
        if (!places.length || places.some((place) => (decided.get(place) ?? reading) !== reading))
          astray.push(`${name}: ${character} ${reading} ${context}`)
        for (const place of places) decided.set(place, reading)
      }
  }
  expect(astray).toEqual([])
})
