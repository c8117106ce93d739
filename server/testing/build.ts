export { buildServer as default } from '../vitePlugin'
