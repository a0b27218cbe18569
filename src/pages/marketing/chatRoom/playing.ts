import type { InjectionKey, Ref } from 'vue'

/** One voice plays at a time in the whole chat. */
export const playingKey: InjectionKey<{ playing: Readonly<Ref<string>>; play: (key: string, url: string) => void }> =
  Symbol('playing')
