import { defineAsyncComponent, watch, type Component } from 'vue'
import { showToast } from './feedback'

/**
 * A window over the pages whose code comes with its first use. If that fails, the window closes and says so, and its
 * next use asks for the code again.
 */
export const lateView = (load: () => Promise<{ default: Component }>, isOpen: () => boolean, close: () => void) =>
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
