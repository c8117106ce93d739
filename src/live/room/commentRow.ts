/** One line of a room's public screen. */
export interface CommentRow {
  id: string
  userName: string
  content: string
  type: 'text' | 'gift'
}
