import { createApp, h, nextTick, ref } from 'vue'
import { expect, it, onTestFinished } from 'vitest'
import LoginField from './LoginField.vue'

it.each([
  ['phone', 'a digit', '13800001001', '1390001001', 3, '1390001001', 3],
  ['phone', 'one digit too many', '13800001001', '139800001001', 3, '13800001001', 2],
  ['phone', 'a copied number', '', '+86 138 0000 1001', 17, '13800001001', 11],
  ['text', 'a letter', 'AC', 'ABC', 2, 'ABC', 2],
] as const)('a %s field keeps the cursor after %s', async (kind, _, before, typed, cursor, text, end) => {
  const model = ref<string>(before)
  const room = document.body.appendChild(document.createElement('div'))
  const app = createApp(() =>
    h(LoginField, {
      kind,
      icon: '',
      placeholder: '',
      maxlength: 11,
      modelValue: model.value,
      'onUpdate:modelValue': (value: string) => (model.value = value),
    }),
  )
  app.mount(room)
  onTestFinished(() => (app.unmount(), room.remove()))
  const field = room.querySelector('input')!
  field.value = typed
  field.setSelectionRange(cursor, cursor)
  field.dispatchEvent(new Event('input'))
  await nextTick()
  expect([model.value, field.value, field.selectionEnd]).toEqual([text, text, end])
})
