/*
 * Turns a sentence or a photo into food items through the recognition services. Text and already
 * stored photos go through 调用食物服务, which throws when recognition fails. A new photo is uploaded
 * and recognised in one call, and there a recognition error comes back as a value beside the
 * stored file, so the file is not lost.
 */
import type { 回答, 正文 } from '../../../toolkit/contracts/api/contract';
import { 食物服务契约, type 食物项, 餐照识别契约 } from '../../../toolkit/contracts/api/food';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 认定用户 } from '../../../toolkit/request/call';
import { 翻译错误码 } from '../../../toolkit/request/failure-texts';
import { 确保AI同意 } from '../../shell/consent/ai-consent';
import { 压缩照片 } from '../../shell/data/compress-photo';
import { 翻译项目词条 } from '../texts';

export type 餐照识别结果 = { 文件: 回答<typeof 餐照识别契约>['图片']; 食物组: 食物项[]; 识别错误: string | null };

const 压成识别用的 = (照片: File) => 压缩照片(照片, 'food.jpg', 'recognition');

/** 不提示，失败的说法在错误里。 */
async function 调用食物服务(数据: 正文<typeof 食物服务契约>, 我 = 认定用户()): Promise<食物项[]> {
  // Consent comes before the request; if this rejects, nothing is sent.
  await 确保AI同意('food');
  const 响应 = await 我.安静调用(食物服务契约, 数据);
  if (响应.status !== 'success') throw new Error(翻译项目词条('食物识别暂时失败'));
  const { success, foods, error, detail } = 响应.data;
  // A success without a food list counts as failure, while an empty list passes. The service's own
  // detail wins over its error code, and the code over the general text.
  if (success !== true || !foods) throw new Error(detail || (error ? 翻译错误码(error) : 翻译项目词条('食物服务失败')));
  return foods;
}

export const 解析饮食描述 = (text: string): Promise<食物项[]> => 调用食物服务({ action: 'parse', text });

function 读成数据地址(文件: Blob): Promise<string> {
  return new Promise((完成, 失败) => {
    const 读者 = new FileReader();
    // This event follows both success and failure; after a failed read the result is not a string,
    // so the type check settles the promise either way.
    读者.onloadend = () =>
      typeof 读者.result === 'string' ? 完成(读者.result) : 失败(new Error(翻译项目词条('图片读取失败')));
    读者.readAsDataURL(文件);
  });
}

/** 只认不存：给已经存过的照片用。 */
export async function 按图片识别食物(照片: File): Promise<食物项[]> {
  // Taken before compressing and reading, so the request uses the user who started it even if the
  // login changes meanwhile.
  const 我 = 认定用户();
  return 调用食物服务({ action: 'recognize', img: await 读成数据地址(await 压成识别用的(照片)) }, 我);
}

export async function 上传并识别餐照(照片: File): Promise<餐照识别结果> {
  const 我 = 认定用户();
  await 确保AI同意('food');
  const 表单 = { files: await 压成识别用的(照片), locale: 获得当前语言() };
  const { 图片, 食物组, 识别错误 } = await 我.调用(餐照识别契约, 表单);
  // An empty error also becomes null, so callers can simply test for truth.
  return { 文件: 图片, 食物组, 识别错误: 识别错误 || null };
}
