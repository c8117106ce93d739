export const obsSite = 'obsproject.com'

/** The short guide, beside the address and the key. */
export const obsWizardSteps = [
  { title: '打开OBS Studio', description: '下载并安装最新版OBS Studio，打开软件' },
  { title: '进入推流设置', description: '点击「设置」→「推流」，服务选择「自定义」' },
  { title: '填写推流信息', description: '将下方的「推流地址」填入服务器，「推流密钥」填入串流密钥' },
  { title: '配置视频参数', description: '点击「输出」→「流」，设置编码器和比特率；点击「视频」设置分辨率' },
  { title: '开始推流', description: '点击主界面的「开始推流」按钮，等待连接成功后即可开播' },
]

export const obsWizardFaq: [question: string, answer: string][] = [
  ['推流失败怎么办？', '请检查网络连接、推流地址和密钥是否正确，确保防火墙未阻止OBS'],
  ['画面卡顿怎么办？', '尝试降低比特率或分辨率，检查上行带宽是否足够'],
  ['可以使用其他推流软件吗？', '支持任何RTMP推流软件，如Streamlabs、XSplit等'],
]

/** The long guide, which has a page of its own. */
export const obsTutorialSteps = [
  {
    title: '下载并安装 OBS Studio',
    desc: 'OBS Studio 是免费开源的直播推流软件，支持 Windows / macOS / Linux。',
    action: '前往官网下载',
  },
  {
    title: '添加视频和音频来源',
    desc: '在 OBS「来源」面板中添加「显示器采集」或「视频采集设备」，再添加「音频输入采集」。',
  },
  { title: '配置推流设置', desc: '打开「设置」→「推流」，选择「自定义」，填写平台推流地址和推流码。' },
  {
    title: '填写推流地址',
    desc: '在墨灯平台「开始直播」页面获取您的专属推流地址和推流码，填入 OBS 对应字段。',
    action: '获取我的推流码',
  },
  {
    title: '调整编码参数（推荐设置）',
    desc: '「输出」→「视频编码器」选 x264，码率 2500-4000 Kbps，分辨率 1280×720，帧率 30fps。',
  },
]

export const obsHardwareRequirements = [
  { label: 'CPU', value: 'i5 / Ryzen 5 及以上' },
  { label: '内存', value: '8GB RAM 及以上' },
  { label: '上传网速', value: '≥ 6Mbps（推荐10Mbps）' },
  { label: '操作系统', value: 'Windows 10 / macOS 10.15+' },
]

export const obsTutorialFaq: [question: string, answer: string][] = [
  ['推流码在哪里找？', '进入「开始直播」页面 → 点击「获取推流码」按钮即可查看和复制。'],
  ['直播卡顿怎么办？', '降低码率至 2000Kbps，关闭其他占用网络的程序，或联系运营商检查网络质量。'],
  ['OBS 显示推流失败？', '检查推流地址是否正确，推流码是否已过期，防火墙是否阻止了 OBS 的网络请求。'],
]
