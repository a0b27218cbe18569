/** How often somebody's business card was opened, and by how many people. */
export const blankCardFigures = { PV: 0, todayPV: 0, visitors: 0, todayVisitors: 0 }

/** Somebody opened it. */
export const blankCardVisit = {
  id: 0,
  /** In the customers' app. */
  user_id: 0,
  username: '',
  avatar_image: '',
  create_time: 0,
  sourceText: '',
  /** As the server writes the day on which the card was sent. */
  share_date: '',
}

export type CardVisit = typeof blankCardVisit
