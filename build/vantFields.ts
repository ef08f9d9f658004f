import type { Plugin } from 'vite'

/**
 * Vant's fields cut their value to `maxlength` as soon as they are shown: a longer saved address would lose its end
 * when its form is opened. This limits only what is typed. A longer text stays whole, but can't grow.
 */
export function vantFields(): Plugin {
  const limits = /(maxlength\s*\} = )props;/g
  const longest = 'props.maxlength && Math.max(props.maxlength, getStringLength(getModelValue()))'
  return {
    name: 'vant-fields',
    transform: {
      filter: { id: /vant\/es\/field\/Field\.mjs/ },
      handler(code) {
        if (code.match(limits)?.length !== 2) this.error('Vant limits its fields in another way now')
        return code.replace(limits, `$1{ ...props, maxlength: ${longest} };`)
      },
    },
  }
}
