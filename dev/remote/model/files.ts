import { rm, stat, writeFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { v4 as randomUUID } from 'uuid';
import { 记到最后 } from '../../../service/framework/values';
import { 文件目录, 设置 } from '../settings';
import { 每用户内存 } from './per-user';
import { 远端句柄 } from './schema';

/** 名字来自数据库，管理员能改它；不论写成什么，都出不了文件目录。 */
export const 文件路径 = (id: string, 扩展名: string): string => join(文件目录(), basename(`${id}.${扩展名}`));

/** 前 12 个字节，写成十六进制。 */
const 图片开头: readonly (readonly [扩展名: string, 开头: RegExp])[] = [
  ['jpg', /^ffd8ff/],
  ['png', /^89504e470d0a1a0a/],
  ['webp', /^52494646.{8}57454250/],
];

/** 只看内容，不信文件名。 */
export function 认出图片(内容: Uint8Array): string | undefined {
  const 开头 = Buffer.from(内容.subarray(0, 12)).toString('hex');
  return 图片开头.find(([, 样子]) => 样子.test(开头))?.[0];
}

type 存下的文件 = { id: string; url: string };
const 各次上传 = 每用户内存<Map<string, Promise<存下的文件 | undefined>>>();
const 占用的字节 = 每用户内存<number>();
/** 重发的总是刚送过的那几张。 */
const 记得几次上传 = 1000;

async function 量出占用(用户id: string): Promise<number> {
  const 文件们 = await 远端句柄().selectFrom('vorbel_file').selectAll().where('user_id', '=', 用户id).execute();
  const 大小 = ({ id, extension }: (typeof 文件们)[number]) =>
    stat(文件路径(id, extension)).then(
      ({ size }) => size,
      () => 0,
    );
  return (await Promise.all(文件们.map(大小))).reduce((和, 一个) => 和 + 一个, 0);
}

/** 带着同一个操作编号再来，答的还是那一份。答 undefined：这个人的照片太多，存不下了。 */
export function 存放文件(
  用户id: string,
  内容: Uint8Array,
  扩展名: string,
  操作编号: string = randomUUID(),
): Promise<存下的文件 | undefined> {
  const 这个人的 = 各次上传.get(用户id) ?? new Map<string, Promise<存下的文件 | undefined>>();
  各次上传.set(用户id, 这个人的);
  const 那一份 = 这个人的.get(操作编号) ?? 写下文件(用户id, 内容, 扩展名);
  记到最后(这个人的, 操作编号, 那一份, 记得几次上传);
  const 没存 = () => {
    这个人的.delete(操作编号);
    占用的字节.delete(用户id);
  };
  那一份.then((文件) => 文件 ?? 没存(), 没存);
  return 那一份;
}

async function 写下文件(用户id: string, 内容: Uint8Array, 扩展名: string): Promise<存下的文件 | undefined> {
  const 占用 = (占用的字节.get(用户id) ?? (await 量出占用(用户id))) + 内容.length;
  if (占用 > 设置.每人最多字节) return undefined;
  占用的字节.set(用户id, 占用);
  const id = randomUUID();
  await writeFile(文件路径(id, 扩展名), 内容);
  await 远端句柄().insertInto('vorbel_file').values({ id, user_id: 用户id, extension: 扩展名 }).execute();
  return { id, url: `/api/project/vorbel/file/${id}.${扩展名}` };
}

/** 行删掉时，数据库自己记下文件名；回滚了的删除不会留下记录，文件也就还在。 */
export async function 清掉已删的文件(): Promise<void> {
  for (const { id, extension } of await 远端句柄().selectFrom('remote_deleted_file').selectAll().execute()) {
    占用的字节.clear();
    await rm(文件路径(id, extension), { force: true });
    await 远端句柄().deleteFrom('remote_deleted_file').where('id', '=', id).execute();
  }
}
