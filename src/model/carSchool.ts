/** An article of the dealers' school, in lists. */
export const blankLesson = {
  id: 0,
  article_name: '',
  /** Icon before the title, and the picture of shared cards. */
  article_name_icon: '',
  article_fengmian: '',
  article_yinyan: '',
  is_recommend: false,
}

const blankNeighbour = { id: 0, article_name: '' }

export const blankArticle = {
  ...blankLesson,
  article_content: '',
  /** Action of the button: "url" opens a web page, "intent" and "payload" another app. Empty: no button. */
  jump_type: '',
  /** The web page, or the app's package name on Android. */
  jump_address: '',
  jump_address_ios: '',
  /** Web page for users without the app. */
  jump_address_noapp: '',
  jump_address_noapp_ios: '',
  previous: blankNeighbour,
  next: blankNeighbour,
  is_likes: false,
  likes_count: 0,
  comment_count: 0,
  share_num: 0,
}

export const blankRemark = {
  id: 0,
  content: '',
  create_time: 0,
  likes_num: 0,
  is_likes: false,
  subAccount: { name: '', head_image: '' },
}

export type Lesson = typeof blankLesson
export type Article = typeof blankArticle
export type Remark = typeof blankRemark
