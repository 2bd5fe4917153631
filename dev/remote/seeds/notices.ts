/*
 * Gives a sample account its notices, newest first, by cycling through three texts. The notices
 * have fixed ids shared by the accounts, while the recipient row ties one to an account and holds
 * whether it was read.
 */
import type { 放置者 } from './placer';

export const 示例公告们 = [
  {
    title_zh: '换季了，给皮肤多一点耐心',
    body_zh: '气温变化大的这几周，皮肤容易干、容易红。\n先把保湿做好，新产品一次只加一样。',
    title_en: 'New season, a little more patience',
    body_en:
      'Skin gets dry and red more easily while the weather turns.\nMoisturize first, and add one new product at a time.',
  },
  {
    title_zh: '桌面组件上新',
    body_zh: '喝水和热量也可以放到桌面上了，不用打开应用就能看一眼。',
    title_en: 'New home-screen widgets',
    body_en: 'Water and calories can now sit on your home screen, so one glance is enough.',
  },
  {
    title_zh: '周日凌晨例行维护',
    body_zh: '周日 03:00 到 03:30 服务会短暂不可用。这段时间的打卡会先记在手机上，之后自动同步。',
    title_en: 'Maintenance early on Sunday',
    body_en: 'The service pauses from 03:00 to 03:30 on Sunday. Check-ins stay on your phone and sync afterwards.',
  },
] as const;

const 各种子的公告: Record<string, { 条数: number; 未读: number }> = {
  'mid-plan': { 条数: 2, 未读: 1 },
  english: { 条数: 2, 未读: 1 },
  'three-months': { 条数: 45, 未读: 3 },
};

/** 示例账号共用同一批公告，隔一天一条。 */
export async function 放示例公告(放: 放置者, 种子: string): Promise<void> {
  // A seed without an entry gets zero notices, so the loop never runs.
  const { 条数 = 0, 未读 = 0 } = 各种子的公告[种子] ?? {};
  for (let 序 = 0; 序 < 条数; 序 += 1) {
    const id = `sample-${序 + 1}`;
    // Index 0 lands on yesterday, 1 on three days ago and 44 on 89 days ago, each at ten o'clock.
    const 时间 = new Date(放.时刻(放.日期(-1 - 序 * 2), 10)).toISOString();
    const 行 = {
      ...(示例公告们[序 % 示例公告们.length] ?? 示例公告们[0]),
      status: 'published',
      audience: 'selected',
      created_at: 时间,
      updated_at: 时间,
      published_at: 时间,
      revoked_at: null,
    } as const;
    // Another account may have written this id already, so the text and times are refreshed in
    // place.
    await 放.事务
      .insertInto('remote_notice')
      .values({ id, ...行 })
      .onConflict((冲突) => 冲突.column('id').doUpdateSet(行))
      .execute();
    // With one unread, sample-1 has no read time and sample-2 counts as read when published.
    await 放.事务
      .insertInto('remote_notice_recipient')
      .values({ notice_id: id, user_id: 放.用户id, position: 0, read_at: 序 < 未读 ? null : 时间 })
      .execute();
  }
}
