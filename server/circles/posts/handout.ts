const path = '/circles/handouts/liren.txt'

const text = `里仁篇晨读笔记

一、子曰：“里仁为美。择不处仁，焉得知？”
“里”作动词，是住在哪里。选住处也是选邻居，选每天看见的人。

二、子曰：“朝闻道，夕死可矣。”
朱注：“道者，事物当然之理。苟得闻之，则生顺死安，无复遗恨矣。”

三、子曰：“见贤思齐焉，见不贤而内自省也。”
两句都落在自己身上：看别人，是为了回头看自己。

四、子曰：“父母之年，不可不知也。一则以喜，一则以惧。”
读完这一章，给家里打一个电话。
`

/** The one file that hangs on a post from the start. */
export const handout = {
  path,
  text,
  attachment: { name: '里仁篇晨读笔记.txt', size: new Blob([text]).size, url: `/api/v1${path}` },
}
