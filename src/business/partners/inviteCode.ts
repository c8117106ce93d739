/** What an operator hands out in the place of the link. */
export const toInviteCode = (operatorId: string) =>
  `OP${operatorId.replaceAll('-', '').slice(0, 8).toUpperCase()}`
