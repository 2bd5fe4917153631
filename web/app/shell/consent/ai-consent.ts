/*
 * Asks for, stores and checks a person's consent to sending content to AI services. Callers either
 * get a boolean or use the variant that throws on refusal; both read the local preference first
 * and share a single open dialog. A handler registered with the request layer covers the case
 * where the service refuses although the local record says yes.
 */
import { type AI用途, 没同意AI } from '../../../toolkit/contracts/api/contract';
import { AI同意版本 } from '../../../toolkit/contracts/identity';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 接上补同意 } from '../../../toolkit/request/call';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 显示应用确认框 } from '../kit/sheets/confirm-dialog';
import { 获得路由影子 } from '../navigation/router';
import { 补上日期 } from '../session/business-day';
import { 获得当前用户id } from '../session/current-user';
import { 写入本机偏好, 同步账号偏好, 更新账号偏好, 服务记着同意, 读取本机偏好 } from '../session/preferences';

/** 存下的同意不分用途，所以问的时候把它管着的都说出来：这一次要发的，和以后会发的。 */
const 会发送 = {
  skin: ['面部照片和肤质问卷', 'your face photos and skin answers'],
  protocol: ['档案、肤质结果和产品清单', 'your profile, skin result and products'],
  food: ['食物照片和描述', 'your food photos and notes'],
  asset: ['产品照片和成分表', 'your product photos and ingredient lists'],
  chat: ['聊天内容，以及相关的档案和记录', 'your messages and the related profile and records'],
  memory: ['聊天里关于你的内容', 'what you said about yourself in chats'],
  voice: ['通话的声音和文字', 'the sound and text of the call'],
  report: ['这一周的打卡和记录', 'this week’s check-ins and records'],
} as const satisfies Record<AI用途, readonly [string, string]>;

/** 同意于哪一刻；没有同意就是 NaN，和哪一次都不是同一次。收回过再同意，就是另一次。 */
export function 哪次同意(): number {
  const 同意 = 读取本机偏好(获得当前用户id() ?? '').aiConsent;
  // Consent to another version also gives NaN, so the person is asked again. NaN differs even from
  // itself, so comparing two missing consents never reports a match.
  return 同意?.version === AI同意版本 ? Date.parse(同意.agreedAt) : Number.NaN;
}
export const 已有AI同意 = (): boolean => !Number.isNaN(哪次同意());

let 正在问: Promise<boolean> | null = null;

/** 把文字、照片或档案交给 AI 服务之前问一次；答过就不再问。 */
export const 征求AI同意 = (用途: AI用途): Promise<boolean> => (已有AI同意() ? Promise.resolve(true) : 问一次(用途));

function 问一次(用途: AI用途): Promise<boolean> {
  // Calls made while the dialog is open share its answer, and the first caller's purpose decides
  // the wording. Clearing in finally allows a new question even after a failure.
  正在问 ??= 询问(用途).finally(() => {
    正在问 = null;
  });
  return 正在问;
}

async function 询问(用途: AI用途): Promise<boolean> {
  const 用户id = 获得当前用户id();
  if (!用户id) return false;
  const [中文, 英文] = 会发送[用途];
  const 同意 = await 显示应用确认框(
    获得路由影子(),
    双语('让 AI 帮你看看？', 'Let the AI help?'),
    [
      双语(`接下来会把${中文}发给 AI 服务处理。`, `Next, ${英文} will go to an AI service.`),
      双语(
        '也适用于其他 AI 功能，用到时会发送面部、食物和产品照片，以及肤质问卷、档案、记录、聊天和通话。',
        'This also covers other AI features: photos of your face, food and products, skin answers, profile, records, chats and calls.',
      ),
      双语('只用来完成你要的功能，随时可以在设置里收回。', 'Only for what you ask. Withdraw any time in Settings.'),
    ].join('\n\n'),
    翻译固定文案('同意并继续'),
    双语('先不用', 'Not now'),
  );
  // If the account changed while the dialog was open, the answer belongs to someone else and is
  // not stored.
  if (!同意 || 获得当前用户id() !== 用户id) return false;
  更新账号偏好(用户id, { aiConsent: { version: AI同意版本, agreedAt: new Date(补上日期()).toISOString() } });
  return true;
}

/** 消息是错误码，给人看之前交给 `翻译错误码`。 */
export class AI同意被拒错误 extends Error {
  override readonly name = 'AI同意被拒错误';

  constructor(错误码 = 没同意AI) {
    super(错误码);
  }
}

/** 不同意就抛出：写在它后面的请求不会发出去。 */
export async function 确保AI同意(用途: AI用途): Promise<void> {
  // 没有服务也就没有 AI：不先问了人，再说做不了。
  if (!有远端服务) throw new AI同意被拒错误('功能未开启');
  if (!(await 征求AI同意(用途))) throw new AI同意被拒错误();
}

/** 这一页以为同意着，服务却不肯：刚给的也许还在路上；在别处收回了的，就再问一次。 */
接上补同意(async (用途) => {
  // Both are captured before any waiting, so the later check and sync refer to the same account.
  const [用户id, token] = [获得当前用户id(), API管理器.获得token()];
  if (!用户id) return false;
  // The service already has the consent, so the person need not be asked. Otherwise the code below
  // calls 问一次 directly, because 征求AI同意 would trust the local record and answer true at once.
  if (await 服务记着同意(用户id, token)) return true;
  // 整理记忆是背后做的事，不为它打断人。
  if (用途 === 'memory' || !(await 问一次(用途))) {
    // Clears the outdated local consent so the next request asks again, unless another account has
    // signed in meanwhile.
    if (获得当前用户id() === 用户id) 写入本机偏好(用户id, { ...读取本机偏好(用户id), aiConsent: null });
    throw new AI同意被拒错误();
  }
  // 送到了，服务才肯。
  await 同步账号偏好(用户id, token, null);
  return true;
});
