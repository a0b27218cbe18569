/** What staff can be allowed, under the numbers that the server gives it. */
export const rights = {
  manageStaff: 2,
  passOrders: 3,
  doBusiness: 4,
  publishActivities: 5,
  /** Given together with the activities: calls and chats with the people of a notice. */
  reachContacts: 5,
  recommendModels: 6,
  manageReports: 24,
  orderFromHeadquarters: 28,
} as const

export type RightName = keyof typeof rights

/**
 * Whether an account has been given a right: `may(useJuser(), 'publishActivities')`. Who has no list has no right. A
 * boss has them all in his list; pages that let him pass whatever it says ask `JisShopBoss` too.
 */
export const may = ({ JauthIDS }: { JauthIDS: readonly number[] }, right: RightName) => JauthIDS.includes(rights[right])
