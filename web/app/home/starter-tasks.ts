/** 产品还没有新手任务；铃铛的小点、消息页的标题和教学的第四张卡都看这里。 */
export const 新手任务开启 = (_用户id: string): boolean => false;
