import { recordLike } from './rows'

/** The address of a QR code's picture, as the server issues it; nothing where it has none. */
export const codeIn = (sent: unknown) => recordLike({ qrcode_path: '' }, sent).qrcode_path
