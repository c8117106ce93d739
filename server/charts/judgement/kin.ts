import type { Subject } from './subjects'

/** Which of the six relatives stands for a subject. A person's own health, and love, are read from their own place. */
export const subjectKin: Partial<Record<Subject, string>> = {
  career: '官鬼',
  wealth: '妻财',
  study: '父母',
  home: '父母',
  lost: '妻财',
}

export const kinMatters: Record<string, string> = {
  父母: '文书、消息与长辈',
  兄弟: '同辈、竞争与开销',
  子孙: '宽心、解忧与晚辈',
  妻财: '钱财与到手的实惠',
  官鬼: '职事、规矩与压力',
}
