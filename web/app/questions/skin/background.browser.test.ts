import { beforeEach, expect, test, vi } from 'vitest';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { 重置会话数据 } from '../../shell/session/signals';
import { 送出回答 } from './answer-box';
import { 保存新手档案回答 } from './answers';
import { 开始肤质后台分析, 移交肤质分析, 肤质后台状态 } from './background';
import { 肤质后台分析画面 } from './report';

const 世界 = vi.hoisted(() => ({
  用户: '甲',
  档案们: {} as Record<string, Record<string, unknown>>,
  分析: vi.fn(),
  加记忆: vi.fn(),
  记忆们: [] as { content: string }[],
}));
vi.mock('../../shell/session/current-user', async (原样) => ({
  ...(await 原样<object>()),
  获得当前用户id: () => 世界.用户,
}));
vi.mock('../../shell/consent/ai-consent', () => ({ 确保AI同意: async () => undefined }));
vi.mock('../../shell/data/compress-photo', () => ({ 压缩照片: async (文件: File) => 文件 }));
vi.mock('../../shell/navigation/router', async (原样) => ({
  ...(await 原样<object>()),
  获得路由影子: () => document.body,
}));
vi.mock('../../shell/data/profiles', async (原样) => {
  const { 用户档案模式 } = await 原样<typeof import('../../shell/data/profiles')>();
  return {
    读取用户档案: async () => null,
    用户档案模式,
    改写用户档案: async (id: string, 改: (现在的: object) => object) =>
      Object.assign(世界.档案们[id] ?? {}, 改(用户档案模式.parse(世界.档案们[世界.用户]))),
  };
});
vi.mock('../../../toolkit/request/call', async (原样) => ({
  ...(await 原样<object>()),
  安静调用: 世界.分析,
  安静取得: async ({ 路径 }: { 路径: string }, 正文: object) =>
    路径.endsWith('memory/list') ? { memories: 世界.记忆们 } : 世界.加记忆(正文),
}));

beforeEach(() => {
  记住当前语言('zh-CN');
  世界.用户 = '甲';
  世界.档案们 = { 甲: { _id: '甲', skinConcerns: ['出油', '其他困扰：晒伤', '暂时没大问题'] }, 乙: { _id: '乙' } };
  世界.分析.mockReset();
  世界.记忆们 = [];
  世界.加记忆.mockReset().mockImplementation(async (记忆) => 世界.记忆们.push(记忆));
  localStorage.clear();
});

/** 答一个让分析结束的函数。 */
async function 移交一张照片(): Promise<(响应?: object) => void> {
  let 答复: (响应: object) => void;
  世界.分析.mockReturnValue(
    new Promise((完成) => {
      答复 = 完成;
    }),
  );
  void 开始肤质后台分析(new File(['脸'], 'face.jpg'));
  移交肤质分析({ sr: 9, pn: 2, wt: 2 });
  await vi.waitUntil(() => 世界.分析.mock.calls.length > 0, 30_000);
  return (响应 = { status: 'success', data: { od: 8 } }) => 答复(响应);
}

test.each([true, false])('分析期间换了人（会话已重置：%s），谁也得不到类型', async (重置了) => {
  const 分析完 = await 移交一张照片();
  世界.用户 = '乙';
  if (重置了) 重置会话数据();
  分析完();
  await new Promise((到了) => setTimeout(到了, 20));
  await expect.poll(肤质后台状态).toBe(重置了 ? '无' : '失败');
  expect(JSON.stringify(世界.档案们)).not.toContain('baumannType');
});

test('后台保存和习惯回答同时写，两个记号都留下', async () => {
  (await 移交一张照片())();
  await 保存新手档案回答(null, {}, true);
  await 送出回答('甲');
  await vi.waitUntil(() => 肤质后台状态() === '已保存', 30_000);
  expect(世界.档案们.甲).toMatchObject({ baumannType: 'OSNT', onboardTasks: { info: true, skinTest: true } });
});

test('记忆没加上，info 不算完成；换了语言再来一次，也只补缺的', async () => {
  // 头一条加上了却没听到回答，最后一条根本没送到。
  世界.加记忆.mockImplementation(async (记忆) => {
    if (!记忆.content.includes('过敏')) 世界.记忆们.push(记忆);
    if (记忆.content !== '晒伤') throw new Error('断网');
  });
  await 保存新手档案回答(null, { sleep: '11 点前', allergy: '有过敏： 花生 ' }, true);
  expect(await 送出回答('甲')).toBe(true);
  expect(世界.档案们.甲).toMatchObject({ bedtime: '23:00', allergies: '花生', onboardTasks: { info: false } });
  记住当前语言('en-US');
  世界.加记忆.mockImplementation(async (记忆) => 世界.记忆们.push(记忆));
  await 送出回答('甲');
  expect(世界.记忆们.map(({ content }) => content)).toEqual(['出油', '晒伤', 'Allergic to 花生']);
  expect(世界.档案们.甲).toMatchObject({ onboardTasks: { info: true } });
});

test('等久了才有别的路；失败了再试，从头等起', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  const 容器 = document.body.appendChild(document.createElement('div'));
  const 有别的路 = () => 容器.textContent?.includes('换一种方式');
  const 答 = await 移交一张照片();
  void 肤质后台分析画面(容器);
  await vi.advanceTimersByTimeAsync(15_000);
  expect(有别的路()).toBe(false);
  await vi.advanceTimersByTimeAsync(6000);
  expect(有别的路()).toBe(true);
  答({ status: 'fail', data: '今天分析得太多了' });
  await vi.waitUntil(() => 容器.textContent?.includes('重试分析'), 30_000);
  世界.分析.mockReturnValue(new Promise(() => undefined));
  [...容器.querySelectorAll('button')].find(({ textContent }) => textContent === '重试分析')?.click();
  expect([肤质后台状态(), 有别的路()]).toEqual(['分析中', false]);
  await vi.advanceTimersByTimeAsync(21_000);
  expect(有别的路()).toBe(true);
  容器.remove();
  vi.useRealTimers();
});
