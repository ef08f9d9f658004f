import type { Plugin } from 'vite'

/**
 * Vant's fields cut what they are given to their `maxlength`, as soon as they are shown: a saved address that is longer
 * would lose its end by opening its form. With this the limit is for what is typed: a longer text stays whole, and only
 * can't grow.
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
