/** A mainland number, also as the phone book of a phone writes it. */
export const MOBILE = /^(?:(?:\+|00)86)?1[3-9]\d{9}$/
