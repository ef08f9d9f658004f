import { inject, ref, watch } from 'vue'
import type { InjectionKey, Ref } from 'vue'
import { emit } from '@/kit/events'
import type { QuestionProps } from './records'

export type AnswerValue = string | number | string[]

declare module '@/kit/events' {
  interface AppEvents {
    /** A question of a composed form was answered, or its answer has changed. */
    questionnaire: [answer: { key: string; val: AnswerValue }]
  }
}

/** The form's page provides the answers that the visitor has given so far, by the fields of the questions. */
export const earlierAnswers: InjectionKey<() => Record<string, AnswerValue>> = Symbol('earlier answers')

/** Holds the answer to one question, and emits each change under the question's `field`. */
export function useFormAnswer<T extends AnswerValue>(question: () => QuestionProps, empty: T): Ref<T> {
  const earlier = inject(earlierAnswers, undefined)?.()[question().field ?? '']
  const answer = ref(earlier ?? empty) as Ref<T>
  watch(answer, (val) => emit('questionnaire', { key: question().field ?? '', val }))
  return answer
}
