/** Views and visitors of a business card. */
export const blankCardFigures = { PV: 0, todayPV: 0, visitors: 0, todayVisitors: 0 }

export const blankCardVisit = {
  id: 0,
  /** Id in the customers' app. */
  user_id: 0,
  username: '',
  avatar_image: '',
  create_time: 0,
  sourceText: '',
  /** Day on which the card was sent, in the server's format. */
  share_date: '',
}

export type CardVisit = typeof blankCardVisit
