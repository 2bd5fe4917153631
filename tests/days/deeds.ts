/*
 * Describes each main screen as data: where it lives, how to tell it has arrived, which deed to
 * do, how a person sees it done, and how many copies the service holds. The walk takes these
 * fields in that order and compares the stored count before and after. Optional fields let a
 * screen such as `home` be checked for arrival alone.
 */
import type { Page } from 'playwright';
import type { 种子名 } from '../../dev/remote/seeds/index.ts';
import { 发, 能发了 } from '../chat/steps.ts';
import { 下午, 关掉WebGL, 按, 说了 } from '../helpers.ts';
import { 等小窝, 跳过讲解, 问宠物 } from '../nest/room.ts';
import { 开喝水抽屉 } from '../nest-panels/screens.ts';
import { 读架子 } from '../shelf/steps.ts';
import type { 站点 } from '../site.ts';

/** 一个主要画面：怎样算来了，它主要的那件事怎样做，服务里存下了几份。 */
export type 主要画面 = {
  种子?: 种子名;
  地址: string;
  打开前?: (页: Page) => Promise<unknown>;
  来了: (页: Page) => Promise<unknown>;
  /** 做到按下去为止；不等回答。 */
  做?: (页: Page) => Promise<unknown>;
  /** 人看得出做成了。 */
  做成了?: (页: Page) => Promise<unknown>;
  /**
   * Gives the whole count, including what the seed already held; the walk does the subtraction.
   */
  存下的?: (站: 站点, 令牌: string) => Promise<number>;
  /** 按下去马上返回：这个就没了。 */
  盖着的?: string;
};

/**
 * At most 100 documents come back, so an extra copy beyond that would not show in a count. `查询` is
 * spread last and can replace the defaults.
 */
const 数文档 = async (站: 站点, 令牌: string, 查询: object) =>
  (await 站.请求<{ data: unknown[] }>('database', { operation: 'get', limit: 100, skip: 0, ...查询 }, 令牌)).data.data;
const 卡片 = (页: Page) => 页.locator('[data-task-id="d4-pm-cleanse"] button').first();

export const 画面们 = {
  home: { 地址: '/', 来了: (页) => 页.locator('.home-day').first().waitFor() },
  plan: {
    地址: '/#protocol',
    来了: (页) => 卡片(页).waitFor(),
    // 机器忙的时候，鼠标的一点会拖成按住。
    做: (页) => 卡片(页).press('Enter'),
    做成了: (页) => 页.locator('[data-task-id="d4-pm-cleanse"] button[aria-label$="已完成"]').waitFor(),
    // Finished tasks sit deep inside the plan documents, so the flag is counted in their
    // serialised text: two finished tasks give 2. With no match `match` returns null, hence the
    // fallback to 0.
    存下的: async (站, 令牌) =>
      JSON.stringify(await 数文档(站, 令牌, { collection: 'user_protocols' })).match(/"completed":true/g)?.length ?? 0,
  },
  diet: {
    地址: '/#diet',
    来了: (页) => 页.locator('.meal-card[data-focus="snack"]').waitFor(),
    做: async (页) => {
      await 页.locator('.meal-card[data-focus="snack"] .meal-open').click({ delay: 350 });
      await 页.getByLabel('吃了什么').fill('一个苹果');
      await 页.keyboard.press('Enter');
      await 按(页, '不分食');
      await 按(页, '保存所选食物');
    },
    做成了: (页) => 页.locator('.meal-card[data-focus="snack"]', { hasText: '苹果' }).waitFor(),
    盖着的: '.meal-panel',
    存下的: async (站, 令牌) =>
      (await 数文档(站, 令牌, { collection: 'diet_records', filters: { date: 下午.slice(0, 10) } })).length,
  },
  shelf: {
    地址: '/#gear',
    来了: (页) => 页.locator('.gear-card').first().waitFor(),
    存下的: async (站, 令牌) => (await 读架子(站, 令牌)).length,
  },
  nest: {
    地址: '/#memory',
    打开前: 跳过讲解,
    来了: 等小窝,
    做: async (页) => {
      await 开喝水抽屉(页);
      await 按(页, /^记 \d+ ml$/);
    },
    盖着的: '.水抽屉',
    存下的: async (站, 令牌) => (await 问宠物(站, 令牌)).water.length,
  },
  box: {
    种子: 'given-boxes',
    地址: '/',
    来了: (页) => 页.locator('.home-box-hit').waitFor(),
    做: async (页) => {
      await 页.locator('.home-box-hit').click();
      await 按(页, '点一下拆开');
      await 按(页, '点一下翻开');
      await 按(页, /^继续拆/);
    },
    做成了: (页) => 说了(页, '送你的盲盒，还有 1 个'),
    盖着的: 'vorbel-collection-unbox',
    存下的: async (站, 令牌) => {
      const 问 = { supportedSeriesIds: ['flower-1'] };
      const { data } = await 站.请求<{ figures: { revealedAt: string | null }[] }>('collection/status', 问, 令牌);
      // Only opened figures count, so a box that is still closed adds nothing.
      return data.figures.filter(({ revealedAt }) => revealedAt).length;
    },
  },
  chat: {
    地址: '/#chat',
    来了: 能发了,
    做: (页) => 发(页, '今晚做什么'),
    做成了: (页) => 说了(页, /^计划第 4 天/),
    盖着的: 'vorbel-chat-page',
    存下的: async (站, 令牌) => (await 数文档(站, 令牌, { collection: 'user_chat_conversations' })).length,
  },
} satisfies Record<string, 主要画面>;
export type 画面名 = keyof typeof 画面们;

export async function 打开画面(页: Page, 画面: 主要画面): Promise<void> {
  await 页.context().clock.setSystemTime(下午);
  // Both are awaited before `goto` so that they are in place for the first load. `commit` then
  // returns before the content is there, which leaves that wait to `来了` and lets it be timed.
  await Promise.all([关掉WebGL(页), 画面.打开前?.(页)]);
  await 页.goto(画面.地址, { waitUntil: 'commit' });
}
