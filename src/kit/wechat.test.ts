import { expect, it, vi } from 'vitest'
import { openCustomerChat } from './wechat'

it('opens a customer service only at a web address', async () => {
  const opened = vi.spyOn(window, 'open').mockReturnValue(window)
  await expect(openCustomerChat('javascript:alert(1)')).rejects.toThrow()
  expect(opened).not.toHaveBeenCalled()
  await openCustomerChat('https://chat.example.cn/1')
  expect(opened).toHaveBeenCalledOnce()
})
