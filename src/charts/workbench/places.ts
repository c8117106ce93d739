/** First, second and third level of a place: the levels of a table in the order in which the wheels show them. */
export type PlaceTable = Map<string, Map<string, string[]>>

/** One line for each second level: "广东省 广州市：越秀区 海珠区". */
function readTable(lines: string): PlaceTable {
  const table: PlaceTable = new Map()
  for (const line of lines.trim().split('\n')) {
    const [first, second, ...thirds] = line.split(/[ ：]/)
    table.set(first, (table.get(first) ?? new Map()).set(second, thirds))
  }
  return table
}

/** The first place whose name contains the text, as far down as its own level. */
export function findPlace(table: PlaceTable, text: string): string[] | undefined {
  for (const [first, seconds] of table) {
    if (first.includes(text)) return [first]
    for (const [second, thirds] of seconds) {
      if (second.includes(text)) return [first, second]
      const third = thirds.find((name) => name.includes(text))
      if (third) return [first, second, third]
    }
  }
}

/** Province, city, districts. The last line is for who cannot name the place. */
export const domesticPlaceTable = readTable(`
北京市 北京市：东城区 西城区 朝阳区 丰台区 石景山区 海淀区 顺义区 通州区 大兴区 房山区 门头沟区 昌平区 平谷区 密云区 怀柔区 延庆区
上海市 上海市：黄浦区 徐汇区 长宁区 静安区 普陀区 虹口区 杨浦区 闵行区 宝山区 嘉定区 浦东新区 金山区 松江区 青浦区 奉贤区 崇明区
天津市 天津市：和平区 河东区 河西区 南开区 河北区 红桥区 东丽区 西青区 津南区 北辰区 武清区 宝坻区 滨海新区 宁河区 静海区 蓟州区
重庆市 重庆市：渝中区 万州区 涪陵区 大渡口区 江北区 沙坪坝区 九龙坡区 南岸区 北碚区 渝北区 巴南区 黔江区 长寿区 江津区 合川区 永川区
广东省 广州市：越秀区 海珠区 荔湾区 天河区 白云区 黄埔区 番禺区 花都区 南沙区 从化区 增城区
广东省 深圳市：福田区 罗湖区 南山区 盐田区 宝安区 龙岗区 龙华区 坪山区 光明区
广东省 东莞市：东城街道 南城街道 万江街道 莞城街道
广东省 佛山市：禅城区 南海区 顺德区 三水区 高明区
江苏省 南京市：玄武区 秦淮区 建邺区 鼓楼区 浦口区 栖霞区 雨花台区 江宁区 六合区 溧水区 高淳区
江苏省 苏州市：姑苏区 虎丘区 吴中区 相城区 吴江区 昆山市 太仓市 常熟市 张家港市
浙江省 杭州市：上城区 拱墅区 西湖区 滨江区 萧山区 余杭区 临平区 钱塘区 富阳区 临安区
浙江省 宁波市：海曙区 江北区 北仑区 镇海区 鄞州区 奉化区 余姚市 慈溪市
四川省 成都市：锦江区 青羊区 金牛区 武侯区 成华区 龙泉驿区 青白江区 新都区 温江区 双流区 郫都区
湖北省 武汉市：江岸区 江汉区 硚口区 汉阳区 武昌区 青山区 洪山区 东西湖区 汉南区 蔡甸区 江夏区
香港 香港：中西区 湾仔区 东区 南区 油尖旺区 深水埗区 九龙城区 黄大仙区 观塘区
澳门 澳门：花地玛堂区 花王堂区 望德堂区 大堂区 风顺堂区
台湾省 台北市：中正区 大同区 中山区 松山区 大安区 万华区 信义区 士林区 北投区
未知地 北京时间：--`)

/** Country, region, cities. */
export const overseasPlaceTable = readTable(`
美国 纽约州：纽约市 布法罗 罗切斯特
美国 加利福尼亚州：洛杉矶 旧金山 圣地亚哥
美国 德克萨斯州：休斯顿 达拉斯 奥斯汀
美国 华盛顿州：西雅图 塔科马
美国 伊利诺伊州：芝加哥
日本 东京都：千代田区 中央区 港区 新宿区 涩谷区 品川区
日本 大阪府：大阪市 堺市
日本 京都府：京都市
韩国 首尔：钟路区 中区 龙山区 城东区 江南区
韩国 釜山：中区 海云台区
英国 英格兰：伦敦 曼彻斯特 伯明翰 利物浦
英国 苏格兰：爱丁堡 格拉斯哥
加拿大 安大略省：多伦多 渥太华
加拿大 不列颠哥伦比亚省：温哥华 维多利亚
法国 法兰西岛：巴黎
法国 普罗旺斯：马赛 尼斯
德国 柏林：柏林
德国 巴伐利亚：慕尼黑
新加坡 新加坡：中区 东区 西区 南区 北区
泰国 曼谷：曼谷
泰国 清迈府：清迈
马来西亚 吉隆坡：吉隆坡
马来西亚 槟城：乔治市`)

export const unknownProvince = '未知地'

/** What a person has chosen as a birth place. A place abroad says whether its clock is to be turned to Beijing time. */
export interface BirthPlaceSelection {
  province: string
  city: string
  district: string
  timezone: string
  convertToBeijing?: boolean
}
