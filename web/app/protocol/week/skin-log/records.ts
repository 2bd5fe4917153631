/*
 * Converts the service's skin records to the shape used here and saves new ones for day seven.
 * Choices go straight to 存下, photos after an upload. The two reads differ on failure: 读取肤质记录对比
 * logs it and answers with empty days, while 读取第七天肤质记录 lets it through to its caller.
 */
import type { 正文 } from '../../../../toolkit/contracts/api/contract';
import { 保存肤质记录契约, type 服务端肤质记录, 肤质记录对比契约 } from '../../../../toolkit/contracts/api/skin-log';
import { 获得网页日志 } from '../../../../toolkit/contracts/log';
import { 安静取得, 调用 } from '../../../../toolkit/request/call';
import type { 维度 } from '../../../questions/skin/types';
import { 丢了就去看 } from '../../../shell/data/lost-answer';
import { 上传图片文件, 收走没用的照片 } from '../../../shell/data/uploads';

export type 图片选择 = { 维度: 维度; 分数: number };
export type 肤质记录项 = { 方式: '照片'; 照片地址: string } | { 方式: '图片对比'; 选择组: 图片选择[] };
export type 肤质记录对比 = { 第1天: 肤质记录项 | null; 第7天: 肤质记录项 | null };

function 转成记录项(记录: 服务端肤质记录 | null): 肤质记录项 | null {
  if (!记录) return null;
  if (记录.kind === 'photo') return { 方式: '照片', 照片地址: 记录.photoUrl };
  return { 方式: '图片对比', 选择组: 记录.choices.map(({ dimension, score }) => ({ 维度: dimension, 分数: score })) };
}

/** 读不到就当两天都没记。 */
export async function 读取肤质记录对比(reportId: string): Promise<肤质记录对比> {
  try {
    const { day1, day7 } = await 调用(肤质记录对比契约, { reportId });
    return { 第1天: 转成记录项(day1), 第7天: 转成记录项(day7) };
  } catch (错误) {
    void 获得网页日志().warn('肤质记录读取失败', 错误);
    return { 第1天: null, 第7天: null };
  }
}

const 看第七天 = async (reportId: string) => (await 安静取得(肤质记录对比契约, { reportId })).day7;

export const 读取第七天肤质记录 = async (reportId: string): Promise<{ 记录: 肤质记录项 | null }> => ({
  记录: 转成记录项(await 看第七天(reportId)),
});

/** 再记一次时换下的脸，和没记上的 `新照片`，都不留在服务上。 */
async function 存下(记录: 正文<typeof 保存肤质记录契约>, 新照片?: string): Promise<void> {
  const 看 = () => 看第七天(记录.reportId);
  // 不等它：慢的日子里，先存的是这一次。
  const 原来的 = 看().catch(() => null);
  // The second argument reads day seven back and answers {} if the stored text contains what was
  // sent, otherwise null. Choices are compared as JSON text, so field order matters: dimension
  // before score.
  const 在存 = 丢了就去看(安静取得(保存肤质记录契约, 记录), async () =>
    JSON.stringify(await 看()).includes('fileId' in 记录 ? 记录.fileId : JSON.stringify(记录.choices)) ? {} : null,
  );
  // Clean-up gets both the replaced photo and the new one, with 看 and 在存 to judge by, and the
  // caller doesn't wait for it.
  void 原来的.then((旧的) => 收走没用的照片([旧的?.kind === 'photo' ? 旧的.photoUrl : null, 新照片], 看, 在存));
  await 在存;
}

export async function 保存第七天图片对比(reportId: string, 选择组: readonly 图片选择[]): Promise<void> {
  const choices = 选择组.map(({ 维度, 分数 }) => ({ dimension: 维度, score: 分数 }));
  await 存下({ reportId, choices });
}

export async function 保存第七天肤质照片(reportId: string, 照片: Blob): Promise<void> {
  // The id is what gets saved; the url goes along only so that clean-up can find the picture.
  const { id, url } = await 上传图片文件(照片, 'skin');
  await 存下({ reportId, fileId: id }, url);
}
