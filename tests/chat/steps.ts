/*
 * Shared steps for tests that touch the chat. Some act on the page as a user would, the others
 * talk to the site with a token to prepare or read data.
 */
import type { Page } from 'playwright';
import { 计算用户业务日期 } from '../../web/toolkit/contracts/business-date.ts';
import { AI同意版本 } from '../../web/toolkit/contracts/identity.ts';
import type { 站点 } from '../site.ts';

export const 输入框 = (页: Page) => 页.locator('.chat-composer textarea:not([readonly])');

/** 对话还没读到、上一轮还没完时，相册按钮是灰的。 */
export const 能发了 = (页: Page): Promise<void> =>
  页.locator('.chat-input-row > :first-child button:enabled').waitFor();

/**
 * Waits for the page to be ready first, so consecutive calls do not run into each other's answers.
 */
export async function 发(页: Page, 话: string): Promise<void> {
  await 能发了(页);
  await 输入框(页).fill(话);
  await 输入框(页).press('Enter');
}

export const 同意AI = (站: 站点, 令牌: string) =>
  站.请求('me/preferences', { aiConsent: { version: AI同意版本, agreedAt: new Date().toISOString() } }, 令牌);

/** 一问一答轮着来。 */
export function 放一段对话(站: 站点, 令牌: string, title: string, 条数: number, 时间 = Date.now()) {
  // Even positions are the user, odd ones the assistant. Title 旧的 with 2 messages gives “旧的 1” as
  // question and “旧的 2” as answer.
  const messages = Array.from({ length: 条数 }, (_, 序) => ({
    role: 序 % 2 ? 'assistant' : 'user',
    content: `${title} ${序 + 1}`,
    timestamp: 时间,
  }));
  const businessDate = 计算用户业务日期(时间, 'Asia/Shanghai');
  const data = { title, locale: 'zh-CN', businessDate, messages, createdAt: 时间, updatedAt: 时间 };
  return 站.请求('database', { operation: 'add', collection: 'user_chat_conversations', data }, 令牌);
}

type 文档 = { _id: string; source?: string; messages: { content: string }[] };
const 读 = async (站: 站点, 令牌: string, collection: string) =>
  (await 站.请求<{ data: 文档[] }>('database', { operation: 'get', collection }, 令牌)).data.data;

export const 读对话 = (站: 站点, 令牌: string) => 读(站, 令牌, 'user_chat_conversations');
/**
 * Counts just the records marked ai, so meals entered in other ways do not disturb the number.
 */
export const 数伙伴记的 = async (站: 站点, 令牌: string) =>
  (await 读(站, 令牌, 'diet_records')).filter(({ source }) => source === 'ai').length;
