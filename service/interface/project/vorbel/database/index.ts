/*
 * Runs one document request for the logged-in user in a transaction. The userId comes from the
 * bound login check, not from the request body.
 */
import { 文档契约, type 文档结果 } from '../../../../../web/toolkit/contracts/api/documents';
import { 接口逻辑 } from '../../../../framework/logic';
import { JSON参数解析插件 } from '../../../../framework/plugins';
import { Left, Right } from '../../../../framework/result';
import { 数据库插件 } from '../../../../global/plugin';
import { 检查系统用户登录 } from '../../../../interface-logic/check/check-login-jwt';
import { 实现契约 } from '../../../../interface-logic/project/app-interface';
import { Vorbel文档服务 } from '../../../../interface-logic/project/vorbel-document-service';

/** 一份文档里可以有很长的文字。 */
const 参数 = new JSON参数解析插件(文档契约.正文, { limit: '10mb' });

const 执行文档请求 = 接口逻辑.构造(
  [参数, 数据库插件],
  async ({ json, 数据库 }, { userId }: { userId: string }, { log }) => {
    try {
      // The try surrounds the whole transaction: a throw has to leave the callback first, since
      // catching it inside would hide the failure from 执行事务Either.
      return await 数据库.执行事务Either<'请求无效', 文档结果>(
        async (事务) => new Right(await new Vorbel文档服务(事务).执行(userId, json)),
      );
    } catch (错误) {
      const 原因 = 错误 instanceof Error ? 错误.message : '未知错误';
      // The caller learns only 请求无效; the actual reason goes to the log.
      await log.extend(文档契约.路径).error(`Vorbel数据库请求失败: ${原因}`);
      return new Left('请求无效' as const);
    }
  },
);

export default 实现契约(文档契约, 检查系统用户登录.绑定(执行文档请求));
