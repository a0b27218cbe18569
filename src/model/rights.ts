/** Staff permissions by their server id. */
export const rights = {
  manageStaff: 2,
  passOrders: 3,
  doBusiness: 4,
  publishActivities: 5,
  /** Shares an id with activities: calls and chats with the people in a notice. */
  reachContacts: 5,
  recommendModels: 6,
  manageReports: 24,
  orderFromHeadquarters: 28,
} as const

export type RightName = keyof typeof rights

/**
 * Whether an account has a permission: `may(useJuser(), 'publishActivities')`. The boss's list contains all of them;
 * pages that must let the boss in regardless also check `JisShopBoss`.
 */
export const may = ({ JauthIDS }: { JauthIDS: readonly number[] }, right: RightName) => JauthIDS.includes(rights[right])
