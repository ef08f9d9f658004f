import { ref, watch } from 'vue'
import type { Ref } from 'vue'
import { emit } from '@/kit/events'
import type { QuestionProps } from './records'

export type AnswerValue = string | number | string[]

declare module '@/kit/events' {
  interface AppEvents {
    /** A question of a composed form was answered, or its answer has changed. */
    questionnaire: [answer: { key: string; val: AnswerValue }]
  }
}

/** Holds the answer to one question, and emits each change under the question's `field`. */
export function useFormAnswer<T extends AnswerValue>(question: () => QuestionProps, empty: T): Ref<T> {
  const answer = ref(empty) as Ref<T>
  watch(answer, (val) => emit('questionnaire', { key: question().field ?? '', val }))
  return answer
}
