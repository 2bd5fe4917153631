/*
 * Keeps each user's answer to the source survey on the device until the service has it. 补传来源问卷答案
 * reads the stored answer, sends it if needed and then writes it back as uploaded, which stops
 * later attempts.
 */
import * as z from 'zod';
import { 来源选项们 } from '../../../toolkit/contracts/account';
import { 来源问卷契约 } from '../../../toolkit/contracts/api/account';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import { 语言模式 } from '../../../toolkit/contracts/language';
import { 限长文本 } from '../../../toolkit/contracts/limited-text';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静调用 } from '../../../toolkit/request/call';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../storage-keys';

const 来源问卷答案模式 = z.object({
  option: z.enum(来源选项们),
  otherText: 限长文本(200),
  language: 语言模式,
  storeCountry: z.string().nullish(),
  answeredAt: z.number(),
  uploaded: z.boolean(),
});
export type 来源问卷答案 = z.infer<typeof 来源问卷答案模式>;

const 答案键 = (用户id: string) => 用户键(每用户存储键.来源问卷答案, 用户id);

export const 读取来源问卷答案 = (用户id: string): 来源问卷答案 | null => 读取存储JSON(答案键(用户id), 来源问卷答案模式);

export function 保存来源问卷答案(用户id: string, 答案: 来源问卷答案): void {
  写入存储(答案键(用户id), JSON.stringify(答案));
}

/** 答 true 表示服务收下了。 */
export async function 上传来源问卷答案({ option, otherText, language, storeCountry }: 来源问卷答案): Promise<boolean> {
  try {
    // The free text goes along only for 'other' and only when it is not empty; otherwise the field
    // is left out altogether.
    const 补充 = option === 'other' && otherText !== '' ? { otherText } : {};
    const 响应 = await 安静调用(
      宽读(来源问卷契约, z.looseObject({})),
      { option, ...补充, language, ...(storeCountry && { storeCountry }) },
      { 授权token: API管理器.获得token() },
    );
    // Any other status gives false, so the stored answer stays unsent and the next call tries
    // again.
    return 响应.status === 'success';
  } catch (错误) {
    void 获得网页日志().warn('上传来源问卷答案失败', 错误);
    return false;
  }
}

/** 答的时候没网，下次进应用时补上；服务已经有答案就只记一笔。 */
export async function 补传来源问卷答案(用户id: string, 服务端已有: boolean): Promise<void> {
  const 答案 = 读取来源问卷答案(用户id);
  // Nothing stored or already uploaded means no request at all.
  if (!答案 || 答案.uploaded) return;
  // 写的话退出以后也留在设备上：送到了就不留。
  if (服务端已有 || (await 上传来源问卷答案(答案)))
    保存来源问卷答案(用户id, { ...答案, otherText: '', uploaded: true });
}
