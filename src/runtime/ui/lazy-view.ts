import { defineAsyncComponent, watch, type Component } from 'vue'
import { showToast } from './feedback'

/**
 * A window above the pages whose code is loaded at its first use. If this fails, the window closes with a message,
 * and its next use tries again.
 */
export const lazyView = (load: () => Promise<{ default: Component }>, isOpen: () => boolean, close: () => void) =>
  defineAsyncComponent({
    loader: load,
    onError(_error, retry) {
      if (isOpen()) {
        close()
        showToast({ title: '加载失败，请重试或重新打开应用' })
      }
      watch(isOpen, () => retry(), { once: true })
    },
  })
