import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import './app/look.css'
import { start } from './app/start'

const app = createApp(App).use(createPinia())
void start(app)
app.mount('#app')
