import { expect, test } from 'vitest'

const sources = import.meta.glob<string>('/src/**/*.vue', { eager: true, query: '?raw', import: 'default' })

const styleOf = (component: string) =>
  `vant/es/${component.replace(/\B[A-Z]/g, '-$&').toLowerCase()}/style/index`

test('a file that uses a Vant component brings its style, or it is invisible until another page has', () => {
  const lacking = Object.entries(sources).flatMap(([file, source]) => {
    const names = /^import \{([^}]+)\} from 'vant'/m.exec(source)?.[1].split(',') ?? []
    const components = names.map((name) => name.trim()).filter((name) => /^[A-Z]\w+$/.test(name))
    return components.filter((name) => !source.includes(styleOf(name))).map((name) => `${file}: ${name}`)
  })
  expect(lacking).toEqual([])
})
