/*
 * Keeps one attribution record per installation in storage and decides whether login may carry its
 * id and secret. Reads create the record on demand, so paths that must not leave one behind check
 * consent or existence first. Account deletion marks the record as pending and fires a window
 * event; the controller listens for it and clears the mark.
 */
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 写入存储, 存储键, 读取存储 } from '../storage-keys';
import { 读取跟踪授权状态 } from './device';
import { 在手机上 } from './plugins';

const 授权时限 = 1500;
const 账号已删除事件 = 'vorbel-attribution-account-deleted';

const 安装记录模式 = z.object({
  installationId: z.uuid(),
  secret: z.string().regex(/^[0-9a-f]{64}$/),
  activatedAt: z.string(),
  activated: z.boolean(),
  revision: z.int(),
  revokePending: z.boolean(),
  disabled: z.boolean(),
  boundUser: z.string().nullable(),
});
export type 归因安装记录 = z.infer<typeof 安装记录模式>;

const 警告 = (英文: string, 中文: string, 错误: unknown) =>
  获得网页日志().warn(获得当前语言() === 'en-US' ? 英文 : 中文, 错误);

/**
 * 32 random bytes become 64 hex digits. The padding matters: byte 10 must give "0a", or the string
 * would be too short for the record's schema.
 */
const 造秘密 = () =>
  [...crypto.getRandomValues(new Uint8Array(32))].map((字节) => 字节.toString(16).padStart(2, '0')).join('');

export function 保存归因安装记录(记录: 归因安装记录): void {
  写入存储(存储键.归因安装记录, JSON.stringify(记录));
}

export function 获得归因安装记录(): 归因安装记录 {
  const 原文 = 读取存储(存储键.归因安装记录);
  // Broken JSON or a wrong shape throws here instead of being replaced by a fresh record; most
  // callers in this module catch and log it.
  if (原文 !== null) return 安装记录模式.parse(JSON.parse(原文));
  const 记录: 归因安装记录 = {
    installationId: 新编号(),
    secret: 造秘密(),
    activatedAt: new Date().toISOString(),
    activated: false,
    revision: 0,
    revokePending: false,
    disabled: false,
    boundUser: null,
  };
  // Saved before it is returned, so the next read finds the same id and secret.
  保存归因安装记录(记录);
  return 记录;
}

const 能用 = ({ activated, disabled, revokePending }: 归因安装记录) => activated && !disabled && !revokePending;

/** 只有都答应过，登录才带上它；从不抛出。 */
export async function 读取归因凭据(): Promise<{ installationId: string; secret: string } | undefined> {
  try {
    // The existence check comes before 获得归因安装记录, which would otherwise create a record just by
    // being asked.
    if (!在手机上() || 读取存储(存储键.隐私同意) !== 'true' || 读取存储(存储键.归因安装记录) === null) return undefined;
    if (!能用(获得归因安装记录())) return undefined;
    const 授权 = await 最多等(读取跟踪授权状态(false), 授权时限);
    // Read again after the wait: the user may have deleted the account or declined meanwhile, and
    // the earlier copy would not show it.
    const 记录 = 获得归因安装记录();
    if (授权?.status !== 'authorized' || !能用(记录)) return undefined;
    return { installationId: 记录.installationId, secret: 记录.secret };
  } catch (错误) {
    void 警告('Could not read attribution credentials.', '读取广告归因凭据失败', 错误);
    return undefined;
  }
}

/** 账号删掉以后，这次安装不再和谁有关。 */
export function 清理归因凭据(): void {
  if (!在手机上() || 读取存储(存储键.归因安装记录) === null) return;
  try {
    // The pending mark is stored before the event goes out. If no controller is listening, the
    // next 启动 still finds it.
    保存归因安装记录({ ...获得归因安装记录(), revokePending: true, activated: false, boundUser: null });
    window.dispatchEvent(new Event(账号已删除事件));
  } catch (错误) {
    void 警告('Could not clear attribution credentials.', '清理广告归因凭据失败', 错误);
  }
}

/** 只在手机上、同意过隐私条款之后才有记录；改不成不挡任何事。 */
function 修改记录(改动: (记录: 归因安装记录) => Partial<归因安装记录> | null): void {
  if (!在手机上() || 读取存储(存储键.隐私同意) !== 'true') return;
  try {
    const 记录 = 获得归因安装记录();
    const 新的 = 改动(记录);
    // A null change means nothing to write, so the revision rises only with a real change.
    if (新的) 保存归因安装记录({ ...记录, ...新的, revision: 记录.revision + 1 });
  } catch (错误) {
    void 警告('Could not update the attribution record.', '更新广告归因记录失败', 错误);
  }
}

/** 记着这次安装是谁的。没有接归因服务：从不激活，所以凭据从不离开设备，撤销也在本机就办完。 */
export class 广告归因控制器 {
  /**
   * An arrow function in a field keeps one reference, which removeEventListener needs to find the
   * listener again.
   */
  private readonly 撤销 = () => 修改记录(({ revokePending }) => (revokePending ? { revokePending: false } : null));

  /** 回答在同意隐私条款之前给出；存不下就抛出，同意也就不算数。 */
  static 记下广告效果回答(允许: boolean): void {
    // Writes directly, because 修改记录 would silently do nothing before consent and would swallow a
    // storage failure.
    保存归因安装记录({ ...获得归因安装记录(), disabled: !允许 });
  }

  启动(): void {
    window.addEventListener(账号已删除事件, this.撤销);
    this.撤销();
  }

  设置用户(用户id: string | null): void {
    修改记录(({ disabled, boundUser }) => {
      // Declining unbinds too: with disabled set, any user id turns into null.
      const 该绑的 = disabled ? null : 用户id;
      return 该绑的 === boundUser ? null : { boundUser: 该绑的 };
    });
  }

  停止(): void {
    window.removeEventListener(账号已删除事件, this.撤销);
  }
}
