import {
  calligrapherId,
  classicistId,
  geomancerId,
  memberId,
  physicianId,
  poetId,
  practitionerId,
  readerId,
  stationMasterId,
  teaMasterId,
} from '@server/base/accounts'
import {
  banshan,
  chengBoheng,
  guHuaizhi,
  heYiqin,
  luZhibai,
  qingnang,
  suMing,
  wuLi,
  zhouWanqing,
} from '@server/base/authors'
import { daysAgo } from '@server/base/records'
import { landscape } from '@server/catalogue/landscape'
import { firstMemberships } from '@server/circles/browse/firstCircles'
import { sowComments, type TalkRow } from '@server/content/comments'
import { handout } from './handout'
import { makePost, type Post } from './postRecord'

/** A number stands for one of the circle's plain members, counted from the newest. */
type Who = string | number
type Said = [who: Who, text: string, ...answers: Said[]]
type More = Partial<Post> & { pictures?: number; talk?: Said[] }
type Row = [circleId: string, who: Who, days: number, likes: number, content: string, more?: More]

const firstId = 7001

// biome-ignore format: one post to a line, its talk beneath it
const rows: Row[] = [
  ['105', banshan.id, 0.2, 214, '庭前柏子落了一地。今日抄《心经》第三十七遍，终于不再数字数了。'],
  ['103', readerId, 0.7, 389, '读到“君子坦荡荡”，想起父亲。他一辈子没读过这句，却做到了。', { isSample: true, isEssence: true,
    talk: [[classicistId, '子夏说：“虽曰未学，吾必谓之学矣。”说的就是令尊这样的人。', [readerId, '念给他听了。他说，别瞎夸。']]] }],
  ['101', practitionerId, 1.4, 526, '同一个时辰生的两个人，为什么命不同？我的回答是：因为你问的是命，他们过的是日子。', { isSample: true,
    talk: [[1, '那学它还有什么用？', [practitionerId, '同一张天气预报，有人带伞，有人不带。预报并不因此没用，只是别把它当成判决书。']]] }],
  ['105', wuLi.id, 2.1, 173, '今天临《张迁碑》，写坏了十七张，第十八张的“君”字忽然站住了。', {
    talk: [[calligrapherId, '前十七张别扔，按次序排开，看它是从哪一张开始站的。']] }],
  ['106', chengBoheng.id, 2.8, 342, '剥卦到复卦，只隔着一个坤。最难的那一段，原来什么也没有。', {
    talk: [[2, '卦序里剥、复不是紧挨着的吗？', [chengBoheng.id, '问得好。卦序是挨着的，我说的是十二消息卦：九月剥，十月坤，十一月复。']]] }],
  ['107', suMing.id, 3.5, 268, '雪停了，去后山收了半坛雪水，留着清明煮新茶。', {
    talk: [[teaMasterId, '城里的朋友别学，城里的雪化开是灰的。']] }],
  ['108', zhouWanqing.id, 4.2, 451, '孩子问，“床前明月光”的床是哪张床。我们为此在井边坐了一晚。', {
    talk: [[poetId, '井栏、胡床、卧床，三说都有人主张。你们最后选了哪个？', [zhouWanqing.id, '她选了卧床。理由是睡不着的人才想家。']]] }],
  ['109', luZhibai.id, 4.9, 305, '坐诊这些年，和病人说得最多的一句话是：把手机放到客厅去睡。', {
    talk: [[3, '那闹钟怎么办？', [luZhibai.id, '买一个闹钟。']]] }],
  ['106', readerId, 5.6, 617, '卜了一卦问要不要辞职，得“需”。饮食宴乐。于是先去吃了碗面。', { isEssence: true,
    talk: [[chengBoheng.id, '需者，须也，是等。面吃得对，只是等的时候也要把简历改好。']] }],
  ['105', wuLi.id, 6.3, 198, '磨墨的时候最像在想事情，其实什么都没想。'],

  ['103', classicistId, 0.17, 112, '> 子曰：“朝闻道，夕死可矣。”\n七个字，读了二十年，才觉得重音不在“死”，在“闻”。\n## 前人怎么说\n- 朱熹：苟得闻之，则生顺死安，无复遗恨矣。\n- 顾炎武：有一日未死之身，则有一日未闻之道。\n朱子说的是**安**，亭林说的是**勤**。晨起先读一章，大约两样都有一点。', {
    title: '里仁第八章：重音在“闻”', isTop: true, isEssence: true, isSample: true, pictures: 1, attachments: [handout.attachment],
    talk: [[readerId, '念给孩子听，他问：闻了道以后，是不是就可以不死了？', [classicistId, '他问得比我们都好。']], [memberId, '“有一日未死之身，则有一日未闻之道。”抄下来，贴在显示器边上。']] }],
  ['103', guHuaizhi.id, 1.2, 46, '“加我数年，五十以学易，可以无大过矣。”《经典释文》记《鲁论》读“易”为“亦”，那就成了“五十以学，亦可以无大过矣”。一字之差，孔子学没学《易》便成了两千年的官司。', { isEssence: true,
    talk: [[practitionerId, '顾先生站哪一边？', [guHuaizhi.id, '正文从通行本，校记里把另一读写清楚。校书的人不站队。']]] }],
  ['103', memberId, 0.4, 21, '今早读“不愤不启，不悱不发”。带新同事时我总是抢着把答案说完，原来是启得太早了。', {
    talk: [[stationMasterId, '忍住不说，比说清楚还难。']] }],
  ['103', 1, 2.6, 9, '请教：“自行束脩以上”的束脩，究竟是十条干肉，还是指十五岁束发？', {
    talk: [[classicistId, '两说汉人都有，朱注取干肉。不论哪一说，意思都在门槛之低：只要自己肯来，没有不教的。']] }],

  ['101', practitionerId, 30, 88, '先别急着看自己的盘。照这个次序，大约两个月可以跟上周三的拆例：\n1. 背熟十天干、十二地支的五行与阴阳\n2. 弄清地支藏干，能默写\n3. 以日干为我，认全十神\n4. 读《子平真诠》“论用神”\n---\n**交命例请隐去姓名，先写自己的看法。**', { title: '新同学从这里开始', isTop: true, isSample: true,
    talk: [[2, '藏干总是记混，有没有窍门？', [practitionerId, '先记寅申巳亥：本气之外，藏着它所长生的那一行。寅里有丙，申里有壬，巳里有庚，亥里有甲。']]] }],
  ['101', memberId, 0.3, 14, '交作业。甲木生酉月，月令只藏辛金，是正官。我看见时干透丁火，就断成伤官见官，可是年干还有一个癸水。这个癸水算不算救应？', {
    talk: [[practitionerId, '算。印制伤官以护官，正是“败中有成”。再看一步：癸和丁隔了几位，中间有没有戊土把癸合走。', [memberId, '月干是辛，没有戊。明白了，还得看位置。']]] }],
  ['101', chengBoheng.id, 3.2, 37, '十神的名字吓人，其实只是五种关系各分阴阳：\n- 生我的是印\n- 我生的是食伤\n- 克我的是官杀\n- 我克的是财\n- 同我的是比劫\n“七杀”不杀人，“劫财”也不抢钱。先把名字当代号，再去读书。', { title: '十神只是五种关系', isEssence: true,
    talk: [[3, '当初就是被“伤官”两个字吓得三天没睡好。']] }],
  ['101', 4, 0.8, 6, '我生在立春当天上午，两个软件排出两个年柱，该信哪个？', {
    talk: [[practitionerId, '查那一年立春交在几点几分。交节之前算上一年，之后算下一年；只按日期换年的那个软件可以删了。']] }],

  ['102', geomancerId, 21, 41, '每一局请写四样：\n1. 问的是什么，一句话\n2. 起局时间，拆补还是置闰\n3. 取哪个用神，为什么\n4. 你的判断，和什么时候见分晓\n没有第四条的，不点评。', { title: '发局的格式', isTop: true, isSample: true }],
  ['102', 1, 0.5, 12, '回来对答案：上周问丢的钥匙，我断在东北方、低处。结果在办公室抽屉里，方向不对，高低也不对。记一笔“不应”。', { isEssence: true,
    talk: [[geomancerId, '肯写“不应”的人学得最快。把原局再贴一次，我们看是用神取错了，还是本来就不该断那么细。']] }],
  ['102', qingnang.id, 2.4, 18, '冬至以后换阳遁了。口诀是“冬至惊蛰一七四”：上元一局，中元七局，下元四局。这几天还在用阴遁的，回去重排。', {
    talk: [[2, '三奇六仪的次序也跟着倒过来吗？', [qingnang.id, '次序不变，都是戊己庚辛壬癸丁丙乙；变的是走法，阳遁顺着九宫走，阴遁逆着走。']]] }],

  ['104', geomancerId, 1.1, 57, '赣南一个老村，背后是山，门前一口半月塘。老人说是聚财。我看它先是救火的水，再是洗菜的水，夏天风从塘上过来，屋里低两度。好风水，多半先是好日子。', { isSample: true, isEssence: true, pictures: 3,
    talk: [[qingnang.id, '塘在南，山在北，冬天的风也挡了。']] }],
  ['104', 1, 0.6, 7, '入户门正对阳台，中介说是“穿堂煞”，让我请一对貔貅。真有必要吗？', {
    talk: [[qingnang.id, '没有。南北通透是好事，只是冬天风急、门外一眼望到底。进门处放一个齐肩高的柜子，两样都解决了。', [1, '省下的钱正好买柜子。']]] }],
  ['104', qingnang.id, 5, 23, '量坐向的三件小事：离开钢门和电梯两米以上；手机、钥匙交给别人；同一条线上量三处，差过三度就重来。', { title: '罗盘为什么不准', isTop: true }],

  ['105', calligrapherId, 12, 96, '初学临帖，一天不必多，**四个字**就够：\n1. 先读帖一分钟，不动笔\n2. 对着写一遍\n3. 并排放，只找一处最不像的\n4. 只改这一处，再写一遍\n写一百个字而不比较，是把自己的毛病练了一百遍。', { title: '一刻钟的日课怎么写', isTop: true, isEssence: true,
    talk: [[memberId, '照这个法子写了两周，才发现我的横画一直是往下掉的。']] }],
  ['105', 2, 0.9, 11, '小楷写到第三行笔尖就开叉，是笔不好吗？', {
    talk: [[wuLi.id, '多半是笔根积了墨。温水里轻轻捏到不出黑水，倒挂晾干。别用热水，会脱胶。']] }],

  ['106', chengBoheng.id, 0.25, 73, '> 地中有山，谦。君子以裒多益寡，称物平施。\n山本来高，却肯待在地底下。六十四卦里，六爻都是吉或利的，只有这一卦。\n今天想一件事：**你有哪一座山，是不必露出来的？**', { title: '今日读谦卦', isTop: true, pictures: 1,
    talk: [[readerId, '“裒”读 póu，这里是减取的意思。值日生先替大家查了。'], [4, '没有山的人，谦什么呢？', [chengBoheng.id, '所以先得有山。没有而说没有，那叫老实，也很好。']]] }],
  ['106', 5, 1.6, 15, '一直不明白“无咎”算好还是不好，读起来像“及格”。', {
    talk: [[classicistId, '《系辞》自己解释了：“无咎者，善补过也。”本来要出错，改得及时。比及格难。']] }],

  ['107', teaMasterId, 0.45, 64, '今年的肉桂退了三个月火，昨晚开了一泡。头两道还有炭气，第四道桂皮香才出来，到第七道只剩下甜。手里有新茶的，再放一放，不急。', { isEssence: true, pictures: 2,
    talk: [[poetId, '怎么放？我塞在冰箱里了。', [teaMasterId, '快拿出来，回到室温再开袋。岩茶密封、避光、常温就好。']]] }],
  ['107', heYiqin.id, 2.2, 29, '用了六年的盖碗磕了一个小口，找人锔了两颗钉。如今每次端起来，拇指都先去找那两颗钉。'],
  ['107', 1, 1.3, 8, '第一次点茶，打了十分钟，沫还是一戳就散。', {
    talk: [[suMing.id, '先少加水，把茶粉调成膏，再分几次注汤。用手腕前后打，别画圈。盏要先烫热。']] }],

  ['108', poetId, 0.35, 52, '昨晚读“两个黄鹂鸣翠柳”。儿子数了数：黄、翠、白、青，四种颜色。然后问，杜甫是不是只有四支蜡笔。', { isEssence: true, pictures: 1,
    talk: [[zhouWanqing.id, '告诉他，后两句还藏着一支：千秋雪。', [poetId, '他说白的已经用过了，不算。']]] }],
  ['108', zhouWanqing.id, 16, 78, '- 一晚只读一首，读三遍\n- 不解释，等孩子问\n- 答不出就说不知道，第二天一起查\n- 不在客人面前叫孩子背', { title: '我们的四条约定', isTop: true }],
  ['108', 2, 1.8, 17, '女儿四岁，把“处处闻啼鸟”念成“处处蚊子咬”，纠正了几次，她笑得更凶了。', {
    talk: [[zhouWanqing.id, '她已经听出押韵了，这比念对要紧。']] }],

  ['109', physicianId, 0.3, 91, '> 早卧晚起，必待日光。\n《素问》讲冬三月的起居，就是这八个字。上班的人等不到日光，那就把前四个字做到一半：**早卧**。\n老人晨练，等太阳出来再出门。', { title: '数九天怎么睡', isTop: true, isEssence: true,
    talk: [[banshan.id, '菜地也是这样，霜没化不能下去。'], [1, '手脚冰凉睡不着怎么办？', [physicianId, '睡前温水泡脚十来分钟，别烫；有糖尿病的请家人试水温。长年如此，去医院查一查。']]] }],
  ['109', banshan.id, 1.5, 33, '霜打过的青菜是甜的。萝卜也起了，切块炖一锅，什么都不必放。', { pictures: 1 }],

  ['110', practitionerId, 0.9, 26, '今夜谈天机。它属木，化气为善，像一个总在想下一步的军师。长处是想得多，短处也是想得多。各位身边有这样的人吗？先说人，再看盘。', { title: '第二夜：天机', isSample: true, isTop: true,
    talk: [[1, '我自己。出门旅行做了三套方案，最后没去。', [practitionerId, '很天机。']]] }],
  ['110', 2, 2.3, 5, '命宫没有主星，是不是不好？', {
    talk: [[practitionerId, '不是。十四颗星落十二宫，常常两颗挤在一处，总有宫是空的。借对宫的星来看就是了。']] }],

  ['111', guHuaizhi.id, 0.6, 44, '通行本“大器晚成”，帛书乙本作“大器免成”。看它的上下文：大方无隅，大音希声，大象无形，句句是否定。照这个句式，“免成”更顺：最大的器，不待做成。\n只是两千年来，多少人靠那个“晚”字撑过来了。', { title: '晚成，还是免成', isSample: true, isEssence: true,
    talk: [[heYiqin.id, '学理从“免”，过日子从“晚”。'], [classicistId, '《韩非子·喻老》引的已是“晚成”，这一读也很古。', [guHuaizhi.id, '是，所以两存。']]] }],
  ['111', heYiqin.id, 3.1, 19, '读“当其无，有器之用”，想到斫琴。一张琴响不响，全看槽腹里挖掉了多少。'],

  ['112', poetId, 8, 35, '《鹧鸪天》五十五字，像一首七律把第五句拆成了两个三字句。先读晏几道这一首的下片：\n> 从别后，忆相逢，几回魂梦与君同。\n> 今宵剩把银釭照，犹恐相逢是梦中。\n没有一个难字。交社课之前，把自己词里最得意的那个生僻字换掉。', { title: '本月社课：鹧鸪天', isTop: true, isSample: true }],
  ['112', readerId, 0.55, 10, '只得了两句，先交上来挨改：“一窗灯火人归后，半卷残书雪落时。”', {
    talk: [[poetId, '平仄都合。“残书”与“灯火”对得不工，一个偏正，一个并列。试试“一窗暖火”？再想想。', [readerId, '改作“一窗孤火”又太苦了。我再磨两天。']], [zhouWanqing.id, '下句好，留着别动。']] }],
]

const members = firstMemberships()

function findPerson(circleId: string, who: Who): string {
  if (typeof who === 'string') return who
  return members.filter((member) => member.circleId === circleId).at(-who)?.userId ?? ''
}

const toTalk = (circleId: string, [who, text, ...answers]: Said): TalkRow => [
  { id: findPerson(circleId, who) },
  text,
  text.length % 13,
  ...answers.map((answer) => toTalk(circleId, answer)),
]

for (const [place, [circleId, , days, , , { talk = [] } = {}]] of rows.entries())
  sowComments(
    { targetType: 'POST', targetId: String(firstId + place) },
    talk.map((said) => toTalk(circleId, said)),
    days,
  )

export const firstPosts = (): Post[] =>
  rows.map(([circleId, who, days, oldLikes, content, { pictures = 0, talk, ...more } = {}], place) => {
    const id = String(firstId + place)
    const images = Array.from({ length: pictures }, (_, index) => landscape(`${id}-${index + 1}`))
    return makePost({
      id,
      circleId,
      authorId: findPerson(circleId, who),
      content,
      images,
      oldLikes,
      createdAt: daysAgo(days),
      ...more,
    })
  })
