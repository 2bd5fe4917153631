/*
 * Sends the profile page's changes to the service: nickname, avatar, feedback, phone number, the
 * data-use switch and account deletion. Several writes pair the request with a second read of the
 * account, so that a lost reply can be settled by looking at what was actually stored. Each
 * operation takes its user handle once at the start and sends its requests through it.
 */
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { 体验优化契约, 删除账号契约, 账号契约 } from '../../../toolkit/contracts/api/account';
import { 改头像契约, 改昵称契约, 绑定手机号契约 } from '../../../toolkit/contracts/api/profile';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静取得, 认定用户 } from '../../../toolkit/request/call';
import { 网络请求错误, 获得接口错误提示 } from '../../../toolkit/request/failure-texts';
import { 令牌还长 } from '../../../toolkit/request/token-user';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 改写文档, 读取集合 } from '../../shell/data/document-store';
import { 丢了就去看 } from '../../shell/data/lost-answer';
import { 改写用户档案, 旧回答让路 } from '../../shell/data/profiles';
import { 上传图片文件, 收走没用的照片 } from '../../shell/data/uploads';
import { 通知数据已变 } from '../../shell/session/signals';
import { 写入存储, 刚送过删除, 每用户存储键, 用户键 } from '../../shell/storage-keys';

export async function 保存昵称(用户id: string, nickname: string): Promise<string> {
  const 我 = 认定用户();
  // Without a remote service the nickname goes straight into the profile document, and there is no
  // account to read back.
  if (!有远端服务) {
    await 改写用户档案(用户id, () => ({ nickname }), { 问: 我.安静取得 });
    return nickname;
  }
  // The fallback gives a result just when the account already holds the requested nickname; null
  // means the change cannot be confirmed.
  const 存下的 = await 丢了就去看(我.安静取得(改昵称契约, { nickname }), async () =>
    (await 我.安静取得(账号契约, {})).nickname === nickname ? { nickname } : null,
  );
  旧回答让路(用户id, 存下的);
  通知数据已变();
  return 存下的.nickname;
}

/** 答服务手里现在是开是关：回答丢了就去看，不能让人以为关着。看不到才抛出。 */
export async function 切换体验优化(enabled: boolean): Promise<boolean> {
  const 我 = 认定用户();
  const 现在的 = await 丢了就去看(我.安静取得(体验优化契约, { enabled }), async () => ({
    enabled: (await 我.安静取得(账号契约, {})).experienceImprovementEnabled,
  }));
  return 现在的.enabled;
}

/** 换下的那张和没存成的新的，都不留在服务上。 */
export async function 保存头像(图片: File, 原来的: string | null): Promise<string> {
  const 我 = 认定用户();
  const { url } = await 上传图片文件(图片, 'avatar', undefined, true);
  const 看账号 = () => 我.安静取得(账号契约, {});
  const 在存 = 丢了就去看(我.安静取得(改头像契约, { avatarUrl: url }), async () =>
    (await 看账号()).avatarUrl === url ? { avatarUrl: url } : null,
  );
  // Not awaited, so the caller does not wait for cleanup. Both addresses are candidates, and the
  // account read tells which one is in use once the save has settled.
  void 收走没用的照片([原来的, url], 看账号, 在存);
  const { avatarUrl } = await 在存;
  通知数据已变();
  return avatarUrl;
}

/** 一张反馈表单。重试时编号和传好的图片都还是那些：回答丢了也只留一条，图片不传两份。 */
export class 反馈稿 {
  private readonly 编号 = 新编号();
  private readonly 传好的 = new Map<File, string>();
  private 在交: Promise<void> = Promise.resolve();

  提交(content: string, 图片们: readonly File[]): Promise<void> {
    // Kept so that closing the form can wait for a submission still under way.
    this.在交 = this.交(content, 图片们);
    return this.在交;
  }

  /** 表单关了：没有用上的图片不留。 */
  async 收尾(): Promise<void> {
    const 看反馈 = () => 读取集合('user_feedback', z.unknown(), { documentId: this.编号 }, 安静取得);
    await this.在交.catch(() => undefined);
    await 收走没用的照片([...this.传好的.values()], 看反馈, this.在交);
  }

  private async 交(content: string, 图片们: readonly File[]): Promise<void> {
    const { 编号: _id, 传好的 } = this;
    const 我 = 认定用户();
    const images: string[] = [];
    for (const 图片 of 图片们) {
      // Keyed by the File object: a retry with the same object reuses its link, while picking the
      // picture again makes a new object and a new upload.
      const 链接 = 传好的.get(图片) ?? (await 上传图片文件(图片, 'feedback', undefined, true)).url;
      传好的.set(图片, 链接);
      images.push(链接);
    }
    await 改写文档({
      集合: 'user_feedback',
      查询: { documentId: _id },
      校验: z.object({ content: z.string(), images: z.array(z.string()) }),
      问: 我.安静取得,
      // Creates the document under the form's fixed id, returns null if the same text and images
      // are already there, and otherwise overwrites just those two fields.
      改: (存过的) => {
        if (!存过的) return { _id, content, images };
        return 存过的.content === content && 存过的.images.join() === images.join() ? null : { content, images };
      },
    });
    // Reached after the write succeeded. Links left in the map are the ones the closing step
    // treats as possibly unused.
    for (const 图片 of 图片们) 传好的.delete(图片);
  }
}

/** 验证码只能用一次：回答丢了，再按一次也没有用。 */
export async function 确认绑定手机号(phone: string, code: string, verificationId: string): Promise<string> {
  const 我 = 认定用户();
  const 绑上的 = await 丢了就去看(我.安静取得(绑定手机号契约, { phone, code, verificationId }), async () => {
    const 现在的 = (await 我.安静取得(账号契约, {})).phone;
    // Compared by ending, since the stored number may carry a prefix such as +86 that the
    // submitted digits lack.
    return 现在的?.endsWith(phone) ? { phone: 现在的 } : null;
  });
  return 绑上的.phone;
}

/** 登录着才送：送过以后不认登录了，就是账号没有了，回答丢了也知道。不然要服务亲口说删了。 */
export async function 删除云端账号(userId: string, operationId: string): Promise<void> {
  const 我 = 认定用户();
  const 送过 = 用户键(每用户存储键.送出过删除, userId);
  if (!刚送过删除(userId)) await 我.安静取得(账号契约, {});
  // 快到期的登录不记：以后不认了，说不准是哪一样。
  写入存储(送过, 令牌还长(API管理器.获得token()) ? String(Date.now()) : null);
  const 响应 = await 我.安静调用(删除账号契约, { userId, operationId });
  if (响应.status === 'success' && 响应.data.success) return;
  if (响应.data === '未登录' || (await 我.安静调用(账号契约, {})).data === '未登录') return;
  // An unexpected outcome keeps the mark, as the deletion may have gone through; other failures
  // clear it.
  if (响应.status !== 'unexpected') 写入存储(送过, null);
  const 说明 = 响应.status === 'success' ? 翻译固定文案('账号删除失败') : 获得接口错误提示(响应);
  throw new 网络请求错误(说明, 响应.data);
}
