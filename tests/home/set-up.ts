import { setTimeout as 等 } from 'node:timers/promises';
import type { 生成预检 } from '../../web/toolkit/contracts/api/guide.ts';
import { 答过安全确认 } from '../generation/settings.ts';
import type { 站点 } from '../site.ts';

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
    const { generating, draft } = await 函数<生成预检>(站, 令牌, 'generationPrecheck');
    if (!generating) return draft?.reportId;
    await 等(200);
  }
}

export const 采纳 = (站: 站点, 令牌: string, reportId: string | undefined): Promise<unknown> =>
  函数(站, 令牌, 'acceptPrescription', { reportId });
