import { createApp, h, nextTick, ref } from 'vue'
import { expect, it, onTestFinished, vi } from 'vitest'
import NumberStepper from './NumberStepper.vue'

/** Types one text after the other into a stepper from 2 to 10 whose value is 3. */
async function type(props: object, ...texts: string[]) {
  const given: number[] = []
  const onCorrected = vi.fn()
  const number = ref(3)
  const take = (value: number) => {
    if (value !== number.value) given.push(value)
    number.value = value
  }
  const room = document.body.appendChild(document.createElement('div'))
  const app = createApp(() =>
    h(NumberStepper, { min: 2, max: 10, ...props, modelValue: number.value, 'onUpdate:modelValue': take, onCorrected }),
  )
  app.mount(room)
  onTestFinished(() => (app.unmount(), room.remove()))
  const field = room.querySelector('input')!
  field.focus()
  for (const text of texts) {
    field.value = text
    field.dispatchEvent(new Event('input'))
    await nextTick()
    expect(field.value).toBe(text)
  }
  return { given, onCorrected, field, close: () => app.unmount() }
}
const settled = () => new Promise((resolve) => setTimeout(resolve))

it.each<[string, object, string[], number[], string]>([
  ['each allowed number', {}, ['', '4'], [4], '4'],
  ['the nearest allowed number', {}, ['1', '12'], [2, 10], '10'],
  ['nothing for an empty field', {}, [''], [], '3'],
  ['nothing for a zero', {}, ['0'], [], '3'],
  ['only the last number if the field is lazy', { lazy: true }, ['1', '12'], [10], '10'],
  ['a number out of range if that may stay', { lazy: true, held: 12 }, ['12'], [12], '12'],
  ['a zero if that is allowed', { min: 0 }, ['0'], [0], '0'],
])('emits %s, and says whether it has corrected what was typed', async (_, props, texts, given, shown) => {
  const typed = await type(props, ...texts)
  typed.field.blur()
  await settled()
  expect([typed.given, typed.field.value]).toEqual([given, shown])
  expect(typed.onCorrected).toHaveBeenCalledTimes(shown === texts.at(-1) ? 0 : 1)
})

it.each<[string, (typed: Awaited<ReturnType<typeof type>>) => void]>([
  [
    'its page closes and the field loses the focus at the same moment',
    ({ field, close }) => {
      field.blur()
      close()
    },
  ],
  [
    'the keyboard’s “done” is tapped',
    ({ field }) => void field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true })),
  ],
])('emits what was typed when %s', async (_, end) => {
  const typed = await type({ lazy: true }, '7')
  end(typed)
  await settled()
  expect(typed.given).toEqual([7])
})

it('emits what was typed before a tap elsewhere takes effect, even if the field keeps the focus', async () => {
  const { given } = await type({ lazy: true }, '7')
  const seen: number[][] = []
  const button = document.body.appendChild(document.createElement('button'))
  onTestFinished(() => button.remove())
  button.addEventListener('click', () => seen.push([...given]))
  button.click()
  expect(seen).toEqual([[7]])
})
