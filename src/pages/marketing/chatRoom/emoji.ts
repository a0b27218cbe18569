/** Most used first. */
const all =
  '😀 😁 😂 🤣 😊 😍 😘 😎 🤔 😅 😉 😋 😜 🤗 🤝 👍 👌 👏 🙏 💪 ✌️ 👋 👉 ❤️ 🌹 🎉 🎁 🔥 💰 🧧 🚗 🚙 🏎️ 🚚 🔑 📞 📍 🕒 ✅ ❌ ⭐ ☀️ ' +
  '🌙 ☕ 🍻 😃 😄 😆 🙂 🙃 😌 😚 😝 🤩 🥳 😏 😒 😞 😔 😟 😕 😣 😖 😩 😢 😭 😤 😠 😡 🤯 😳 😱 😨 😰 😥 😓 🙄 😬 😴 😷 🤒 🤕 🤧 🥶 🥵 ' +
  '👎 👊 ✊ 🤞 👀 💔 💯 🎂 🐂 🐶 🐱 🌧️ ⚡'

export const emojiOf = () => all.split(' ')

const signs = typeof Intl.Segmenter === 'function' ? new Intl.Segmenter() : undefined

/** Removes the last character. An emoji can consist of several characters, which are removed together. */
export function withoutLast(text: string): string {
  const last = signs ? [...signs.segment(text)].at(-1)?.segment : [...text].at(-1)
  return text.slice(0, text.length - (last?.length ?? 0))
}
