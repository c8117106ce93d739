/** The open data sets that the tools draw on. */
export const openDataSets = [
  {
    name: '开放汉语字典（開放詞典）',
    use: '起名用字释义参考',
    licence: 'CC BY 3.0',
    address: 'https://github.com/kfcd/hyzd',
  },
  {
    name: 'Unicode Unihan 数据库',
    use: '汉字读音',
    licence: 'Unicode License V3',
    address: 'https://www.unicode.org/charts/unihan.html',
  },
  {
    name: 'chinese-poetry 中华古诗词数据库',
    use: '典籍用字统计与核验引文',
    licence: 'MIT · Copyright (c) 2016 JackeyGao',
    address: 'https://github.com/chinese-poetry/chinese-poetry',
  },
  {
    name: 'Chinese-Names-Corpus（萌名）',
    use: '姓名样本用字与同名热度统计',
    licence: 'Apache-2.0',
    address: 'https://github.com/wainshine/Chinese-Names-Corpus',
  },
  {
    name: '中文维基文库',
    use: '《周易》引文核对',
    licence: '公版原典／站点版权条款',
    address: 'https://zh.wikisource.org/wiki/周易',
  },
]
