/** 青禾 keeps the reader company, and the listener. */
export const companionAgent = { name: '青禾', theme: '古籍', glyph: '禾' }

/** For when the server suggests nothing. */
export const defaultPrompts = [
  '这一章主要讲了什么？',
  '帮我把本章原文翻译成白话',
  '本章有哪些值得记住的名句？',
  '这一章对今天的我们有什么启发？',
]
