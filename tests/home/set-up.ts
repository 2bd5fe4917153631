/*
 * Brings an account's skin guide to a chosen stage through the service alone, with no page open.
 * The safety answers and the scenario are set before generation is requested, and accepting a
 * guide needs the number returned when it is finished.
 */
import { setTimeout as 等 } from 'node:timers/promises';
import type { 说明书生成推送 } from '../../web/toolkit/contracts/api/guide.ts';
import { 答过安全确认 } from '../generation/settings.ts';
import type { 站点 } from '../site.ts';

/**
 * Unwraps two layers: the response's data, then the called function's result.
 */
const 函数 = async <T>(站: 站点, 令牌: string, name: string, data = {}) =>
  (await 站.请求<{ result: T }>('call-function', { name, data }, 令牌)).data.result;

export async function 开始写说明书(站: 站点, 令牌: string, scenario: string, 英文 = false): Promise<void> {
  await 答过安全确认(站, 令牌);
  await 站.控制('scenarios', { scenario });
  await 函数(站, 令牌, 'generatePrescription', { locale: 英文 ? 'en-US' : 'zh-CN' });
}

/** 等服务写完；写成了答草稿的编号。 */
export async function 写完说明书(
  站: 站点,
  令牌: string,
  场景 = 'guide-quick',
  英文 = false,
): Promise<string | undefined> {
  await 开始写说明书(站, 令牌, 场景, 英文);
  for (;;) {
    const { 生成 } = (await 站.请求<{ 生成: 说明书生成推送 }>('prescription/watch', {}, 令牌)).data;
    // Only 'done' ends the loop. A guide that failed is done as well, with success false, and the
    // caller then gets undefined.
    if (生成.状态 === 'done') return 生成.结局.success ? 生成.结局.reportId : undefined;
    await 等(200);
  }
}

/** 架上少了一件：写好的草稿就旧了。 */
export async function 拿走一件(站: 站点, 令牌: string): Promise<void> {
  const 架子 = { collection: 'user_assets' };
  const { data } = await 站.请求<{ data: { _id: string; assets: object[] }[] }>(
    'database',
    { ...架子, operation: 'get' },
    令牌,
  );
  const [文档] = data.data;
  // Drops the first item and sends back the whole remaining list, since the update replaces the
  // assets field.
  const 改 = { operation: 'update', documentId: 文档?._id, data: { assets: 文档?.assets.slice(1) } };
  await 站.请求('database', { ...架子, ...改 }, 令牌);
}

export const 采纳 = (站: 站点, 令牌: string, reportId: string | undefined): Promise<unknown> =>
  函数(站, 令牌, 'acceptPrescription', { reportId });
