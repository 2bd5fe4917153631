/*
 * Keeps the pet's name on the device and brings it into line with the profile on the service. A
 * rename shows at once and leaves a pending mark, which stays until a profile write is settled for
 * that same mark. The mark carries the time and the names known before, so a later rename
 * elsewhere can win. A second flag remembers that the name was once in sync, which tells a name
 * cleared elsewhere from one never sent.
 */
import * as z from 'zod';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 双语, 填入文案 } from '../../../toolkit/texts/pair';
import { 获得当前用户id } from '../session/current-user';
import { 通知有排着的 } from '../session/signals';
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../storage-keys';
import { 改写文档, 用令牌问 } from './document-store';

export const 绒豆名字变化事件 = 'vorbel-name-change';

export const 绒豆名字键 = (用户id: string): string => 用户键(每用户存储键.绒豆名字, 用户id);
export const 绒豆名字待同步键 = (用户id: string): string => 用户键(每用户存储键.绒豆名字待同步, 用户id);
export const 绒豆名字已同步键 = (用户id: string): string => 用户键(每用户存储键.绒豆名字已同步, 用户id);

export const 默认绒豆名字 = (): string => 双语('绒豆', 'Vorbel');

/**
 * A name of blanks only comes out empty and counts as no name.
 */
const 本机名字 = (用户id: string) => 读取存储(绒豆名字键(用户id))?.trim() ?? '';

export const 读取绒豆名字 = (用户id: string): string => 本机名字(用户id) || 默认绒豆名字();

/** 文案里的 {pet} 是它：起过名字的，就叫那个名字。 */
export const 填绒豆名字 = (文案: string): string => 填入文案(文案, { pet: 读取绒豆名字(获得当前用户id() ?? '') });

function 写入本机名字(用户id: string, 名字: string | null): void {
  写入存储(绒豆名字键(用户id), 名字);
  window.dispatchEvent(new Event(绒豆名字变化事件));
}

const 档案名字模式 = z.looseObject({
  _id: z.string(),
  vorbelName: z.string().nullish(),
  updatedAt: z.number().nullish(),
});

/** 改名的时刻，和这台设备知道的从前的名字。早先存下的只有时刻。 */
const 写成标记 = (从前的: readonly string[]): string => `${Date.now()} ${JSON.stringify(从前的)}`;
/**
 * Names may contain spaces, so everything after the first one is joined again before parsing. A
 * mark holding just the time leaves `从前的` undefined, and then the local name wins.
 */
function 读出标记(标记: string): { 时刻: number; 从前的?: string[] } {
  const [时刻 = '', ...其余] = 标记.split(' ');
  return {
    时刻: Number(时刻),
    ...(其余.length > 0 && { 从前的: z.array(z.string()).parse(JSON.parse(其余.join(' '))) }),
  };
}

/** 在这里改名以后，别的设备上又改过。档案也会因为别的事写过，所以还要是没见过的名字。 */
function 别处改得更晚(标记: string, { vorbelName, updatedAt }: z.infer<typeof 档案名字模式>): boolean {
  // With a mark at 1000 and former names `['']`, a profile named Mimi and updated at 2000 wins;
  // updated at 500, it loses.
  const { 时刻, 从前的 } = 读出标记(标记);
  return 从前的 !== undefined && !从前的.includes(vorbelName?.trim() ?? '') && (updatedAt ?? 0) > 时刻;
}

/** 还没有档案，或者已经换了人，就什么也不写，留到读到这个人的档案的时候。 */
async function 保存绒豆名字(用户id: string, 名字: string, 待同步标记: string): Promise<void> {
  let 定下的: string | null = null;
  await 改写文档({
    集合: 'user_profiles',
    校验: 档案名字模式,
    问: 用令牌问(API管理器.获得token()),
    用户id,
    改: (档案) => {
      // `改` may run again, so the outcome of an earlier run mustn't linger.
      定下的 = null;
      if (档案?._id !== 用户id) return null;
      const 听别处的 = 别处改得更晚(待同步标记, 档案);
      定下的 = 听别处的 ? (档案.vorbelName?.trim() ?? '') : 名字;
      return 听别处的 ? null : { vorbelName: 名字, updatedAt: Date.now() };
    },
  });
  // 写的时候又改了名，就不算写完。
  if (定下的 === null || 读取存储(绒豆名字待同步键(用户id)) !== 待同步标记) return;
  写入存储(绒豆名字待同步键(用户id), null);
  写入存储(绒豆名字已同步键(用户id), 'true');
  // The local name changes only if the one from elsewhere won; an empty winner is stored as null.
  if (定下的 !== 名字) 写入本机名字(用户id, 定下的 || null);
}

function 送到服务(用户id: string, 名字: string, 待同步标记: string): void {
  保存绒豆名字(用户id, 名字, 待同步标记).catch(记下失败('同步绒豆名字到服务器失败'));
}

/** 本机马上生效；没送到服务的，过一会儿、下次读到档案时再送。 */
export function 设置绒豆名字(用户id: string, 名字: string): void {
  const 还没送的 = 读取存储(绒豆名字待同步键(用户id));
  // Former names pile up while unsent: going from A to B to C offline gives `['A', 'B']`, so
  // finding either on the service doesn't pass for a rename elsewhere. The local name must be read
  // before it is overwritten below.
  const 标记 = 写成标记([...((还没送的 && 读出标记(还没送的).从前的) || []), 本机名字(用户id)]);
  写入存储(绒豆名字待同步键(用户id), 标记);
  通知有排着的();
  写入本机名字(用户id, 名字);
  送到服务(用户id, 名字, 标记);
}

/** 没送到的名字再送一次。 */
export async function 补送绒豆名字(用户id: string): Promise<void> {
  const 待同步 = 读取存储(绒豆名字待同步键(用户id));
  // Failures reach the caller here, whereas `送到服务` only logs them.
  if (待同步 !== null) await 保存绒豆名字(用户id, 本机名字(用户id), 待同步);
}

/** 刚读到服务的档案：没送到的本机名字优先，其次以服务的为准。 */
export function 同步绒豆名字(用户id: string, 档案名字: string | null | undefined): void {
  const 本机 = 本机名字(用户id);
  const 待同步 = 读取存储(绒豆名字待同步键(用户id));
  if (待同步 !== null) return 送到服务(用户id, 本机, 待同步);
  const 服务端 = 档案名字?.trim() ?? '';
  if (服务端) {
    // An unchanged name isn't written again, which also spares listeners the event.
    if (服务端 !== 本机) 写入本机名字(用户id, 服务端);
    写入存储(绒豆名字已同步键(用户id), 'true');
    return;
  }
  if (!本机) return;
  // 同步过、现在服务没有了：在别的设备上清掉了。
  if (读取存储(绒豆名字已同步键(用户id)) === 'true') return 写入本机名字(用户id, null);
  // The empty former name means that any real name appearing on the service later than this mark
  // wins.
  const 标记 = 写成标记(['']);
  写入存储(绒豆名字待同步键(用户id), 标记);
  送到服务(用户id, 本机, 标记);
}
