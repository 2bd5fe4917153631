import { 保存肤质记录契约, type 服务端肤质记录, 肤质记录对比契约 } from '../../../../toolkit/contracts/api/skin-log';
import { 获得网页日志 } from '../../../../toolkit/contracts/log';
import { 安静取得, 调用 } from '../../../../toolkit/request/call';
import type { 维度 } from '../../../questions/skin/types';
import { 上传图片文件, 删除上传文件 } from '../../../shell/data/uploads';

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

export const 读取第七天肤质记录 = async (reportId: string): Promise<{ 记录: 肤质记录项 | null }> => ({
  记录: 转成记录项((await 安静取得(肤质记录对比契约, { reportId })).day7),
});

export async function 保存第七天图片对比(reportId: string, 选择组: readonly 图片选择[]): Promise<void> {
  const choices = 选择组.map(({ 维度, 分数 }) => ({ dimension: 维度, score: 分数 }));
  await 安静取得(保存肤质记录契约, { reportId, choices });
}

export async function 保存第七天肤质照片(reportId: string, 照片: Blob): Promise<void> {
  const { id } = await 上传图片文件(照片, 'skin');
  try {
    await 安静取得(保存肤质记录契约, { reportId, fileId: id });
  } catch (错误) {
    // 没记上的脸不留在服务上；只是丢了回答的话，记录还用着它，服务不会删。
    删除上传文件(id);
    throw 错误;
  }
}
