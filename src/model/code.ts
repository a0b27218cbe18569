import { recordLike } from './rows'

/** URL of a QR code's picture; empty if there is none. */
export const codeIn = (sent: unknown) => recordLike({ qrcode_path: '' }, sent).qrcode_path
