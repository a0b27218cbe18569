import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'

const hash = (password: string, salt: string) => scryptSync(password, salt, 32, { N: 1024 })

export function hashPassword(password: string): string {
  const salt = randomBytes(12).toString('hex')
  return `${salt}:${hash(password, salt).toString('hex')}`
}

export function verifyPassword(secret: string, password: string): boolean {
  const [salt, hashed] = secret.split(':')
  return !!salt && !!hashed && timingSafeEqual(hash(password, salt), Buffer.from(hashed, 'hex'))
}
