/*
 * Lists accounts for administrators, page by page, with optional filters and ordering. The count
 * and the page both grow from the filtered query 选中, so total covers all matches and not just the
 * rows returned.
 */
import { 列出用户契约 } from '../../../../../../web/toolkit/contracts/api/demo';
import { 接口逻辑 } from '../../../../../framework/logic';
import { JSON参数解析插件 } from '../../../../../framework/plugins';
import { Right } from '../../../../../framework/result';
import { 数据库插件 } from '../../../../../global/plugin';
import { 检查管理员登录 } from '../../../../../interface-logic/check/check-login-jwt-admin';
import { 实现契约 } from '../../../../../interface-logic/project/app-interface';

const 参数 = new JSON参数解析插件(列出用户契约.正文);

const 列出账号 = 接口逻辑.构造([参数, 数据库插件], async ({ json: { page, size, orderBy = [], filter }, 数据库 }) => {
  // Leaving out rows without a name is what allows $narrowType below to treat name as a string.
  let 选中 = 数据库.获得句柄().selectFrom('user').where('name', 'is not', null);
  if (filter?.id !== undefined) 选中 = 选中.where('id', 'like', `%${filter.id}%`);
  if (filter?.name !== undefined) 选中 = 选中.where('name', 'like', `%${filter.name}%`);
  const { total } = await 选中.select((式) => 式.fn.countAll<number>().as('total')).executeTakeFirstOrThrow();
  let 这一页 = 选中.select(['id', 'name']);
  // The order of the entries matters: later fields only break ties left by earlier ones.
  for (const { field, direction } of orderBy) 这一页 = 这一页.orderBy(field, direction);
  // Pages count from 1: page 3 with size 20 skips 40 rows.
  const data = await 这一页
    .limit(size)
    .offset((page - 1) * size)
    .$narrowType<{ name: string }>()
    .execute();
  return new Right({ data, total });
});

export default 实现契约(列出用户契约, 检查管理员登录.绑定(列出账号));
