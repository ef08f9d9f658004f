import type { Application } from '@/pages/myPKG/cooperation/api'
import { app, refuse, state } from './server'

const applications = state<Application[]>('applications', () => [])

export default [
  app.post<null, Application>('/cooperation/create', ({ params }) => {
    if (!params.username || !params.address || !params.type) refuse('请填写完整的申请信息')
    if (applications.value.some(({ address }) => address === params.address))
      refuse('该地址的申请正在审核，请勿重复提交')
    applications.value.push(params)
    return null
  }),
]
