import { 删除账号契约, 账号契约 } from '../../../toolkit/contracts/api/account';
import { 文档写入契约 } from '../../../toolkit/contracts/api/documents';
import { 改头像契约, 改昵称契约, 绑定手机号契约 } from '../../../toolkit/contracts/api/profile';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静取得, 认定用户 } from '../../../toolkit/request/call';
import { 双语 } from '../../../toolkit/texts/pair';
import { 写入请求体 } from '../../shell/data/document-store';
import { 丢了就去看 } from '../../shell/data/lost-answer';
import { 更新用户档案, type 用户档案 } from '../../shell/data/profiles';
import { 限时 } from '../../shell/data/time-limit';
import { 上传图片文件, 删除上传文件, type 图片种类, 文件链接编号 } from '../../shell/data/uploads';
import { 通知数据已变 } from '../../shell/session/signals';
import { 改动记号 } from './rules';

export async function 保存档案字段(档案: 用户档案, 改动: JSON对象, token = API管理器.获得token()): Promise<void> {
  await 更新用户档案(
    档案._id,
    {
      ...改动,
      ...改动记号(
        档案,
        Object.keys(改动).filter((字段) => 字段 !== 'onboardTasks'),
        Date.now(),
      ),
    },
    token,
  );
  通知数据已变();
}

export async function 保存昵称(用户id: string, nickname: string): Promise<string> {
  if (有远端服务) return (await 安静取得(改昵称契约, { nickname }, 限时)).nickname;
  await 更新用户档案(用户id, { nickname });
  return nickname;
}

function 丢掉(链接: string | null): void {
  const id = 文件链接编号(链接);
  if (id) 删除上传文件(id).catch(() => undefined);
}

/** 没存成就不留文件；其实存成了、只是回答丢了的，服务会留着。 */
async function 传上去再<结果>(
  图片们: readonly File[],
  种类: 图片种类,
  存: (链接们: string[]) => Promise<结果>,
): Promise<结果> {
  const 链接们: string[] = [];
  try {
    for (const 图片 of 图片们) 链接们.push((await 上传图片文件(图片, 种类)).url);
    return await 存(链接们);
  } catch (错误) {
    链接们.forEach(丢掉);
    throw 错误;
  }
}

export async function 保存头像(图片: File, 原来的: string | null): Promise<string> {
  const 我 = 认定用户();
  const { avatarUrl } = await 传上去再([图片], 'avatar', ([avatarUrl = '']) =>
    丢了就去看(我.安静取得(改头像契约, { avatarUrl }, 限时), async () => {
      const 现在的 = await 我.安静取得(账号契约, {}, 限时);
      return 现在的.avatarUrl === avatarUrl ? { avatarUrl } : null;
    }),
  );
  丢掉(原来的);
  return avatarUrl;
}

/** 同一张表单重试时给同一个 `_id`，回答丢了也只留一条。 */
export async function 提交反馈(_id: string, content: string, 图片们: readonly File[]): Promise<void> {
  const 我 = 认定用户();
  await 传上去再(图片们, 'feedback', (images) =>
    我.安静取得(
      文档写入契约,
      写入请求体('user_feedback', { operation: 'set', documentId: _id, data: { content, images } }),
      限时,
    ),
  );
}

/** 验证码只能用一次：回答丢了，再按一次也没有用。 */
export async function 确认绑定手机号(phone: string, code: string, verificationId: string): Promise<string> {
  const 我 = 认定用户();
  const 绑上的 = await 丢了就去看(我.安静取得(绑定手机号契约, { phone, code, verificationId }, 限时), async () => {
    const 现在的 = (await 我.安静取得(账号契约, {}, 限时)).phone;
    return 现在的?.endsWith(phone) ? { phone: 现在的 } : null;
  });
  return 绑上的.phone;
}

/** 服务没有亲口说删了，就抛出；同一个操作号问几次都只删一次。 */
export async function 删除云端账号(userId: string, operationId: string): Promise<void> {
  const 删 = () => 安静取得(删除账号契约, { userId, operationId }, 限时);
  const { success } = await 丢了就去看(删(), 删);
  if (!success) throw new Error(双语('账号删除失败', 'The account could not be deleted.'));
}
