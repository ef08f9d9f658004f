import { expect, it, vi } from 'vitest'
import { openCustomerChat } from './wechat'

it('opens a customer service only at a web address, in a window that can’t lead the app away', async () => {
  const chat = { opener: window }
  const opened = vi.spyOn(window, 'open').mockReturnValue(chat as unknown as Window)
  await expect(openCustomerChat('javascript:alert(1)')).rejects.toThrow()
  expect(opened).not.toHaveBeenCalled()
  await openCustomerChat('https://chat.example.cn/1')
  expect(opened).toHaveBeenCalledOnce()
  expect(chat.opener).toBeNull()
})
