import './app/older-phones'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import './app/look.css'
import { start } from './app/start'

const app = createApp(App).use(createPinia())
void start(app)
app.mount('#app')

// An iPhone shows what lies under the finger only where somebody listens for touches.
document.body.addEventListener('touchstart', () => {}, { passive: true })
