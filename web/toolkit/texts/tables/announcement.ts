import type { 词条表 } from './row';

/** 公告列表与详情；{n} 是未读条数。 */
export const 公告词条 = {
  公告页标题: ['系统公告', 'Announcements'],
  消息页标题: ['消息', 'Messages'],
  公告详情标题: ['公告详情', 'Announcement'],
  公告返回: ['返回', 'Back'],
  公告详情返回: ['返回公告列表', 'Back to announcements'],
  公告顶栏未读: ['{n} 条未读', '{n} unread'],
  公告入口无未读: ['系统公告', 'Announcements'],
  公告入口有未读: ['系统公告，{n} 条未读', 'Announcements, {n} unread'],
  公告状态未读: ['未读', 'unread'],
  公告状态已读: ['已读', 'read'],
  公告空标题: ['暂无公告', 'No announcements yet'],
  公告空说明: ['新消息会出现在这里', 'New messages will show up here'],
  公告加载更多: ['加载更多', 'Load more'],
  公告正在加载: ['正在加载公告', 'Loading announcements'],
  公告正在加载详情: ['正在加载公告详情', 'Loading announcement'],
  公告落款: ['Mirvo 团队', 'Mirvo Team'],
  公告已不存在: ['这条公告已不存在', 'This announcement is no longer available'],
} satisfies 词条表;
