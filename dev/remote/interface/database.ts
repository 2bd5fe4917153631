import type { 接口 } from '../../../service/framework/interface';
import { 接口逻辑 } from '../../../service/framework/logic';
import { type Either, Left } from '../../../service/framework/result';
import 文档存取 from '../../../service/interface/project/vorbel/database';
import { 检查系统用户登录 } from '../../../service/interface-logic/check/check-login-jwt';
import { 实现契约 } from '../../../service/interface-logic/project/app-interface';
import { Vorbel规范存储 } from '../../../service/interface-logic/project/normalized/vorbel-normalized-store';
import { 文档契约, type 文档结果, type 文档请求 } from '../../../web/toolkit/contracts/api/documents';
import type { JSON对象 } from '../../../web/toolkit/contracts/envelope';
import { 远端句柄 } from '../model/schema';
import { 设置 } from '../settings';

declare module '../model/schema' {
  interface 远端表 {
    remote_profile_times: { user_id: string; times_json: string };
  }
}

type 参数 = { json: 文档请求 };
type 上游 = { userId: string };
const 存取 = 文档存取.获得接口逻辑().获得最后接口() as 接口逻辑<参数, 上游, '请求无效', 文档结果>;

const 只留时间 = ({ profileDataChangedAt, fieldUpdatedAt }: JSON对象): JSON对象 =>
  JSON.parse(JSON.stringify({ profileDataChangedAt, fieldUpdatedAt }));

/** 档案里的资料是什么时候改的：页面里的后端不记，服务记。 */
async function 带上时间(
  { json: { collection, operation, data = {} } }: 参数,
  user_id: string,
  { data: 文档们 }: 文档结果,
) {
  if (collection !== 'user_profiles') return;
  const 表 = 'remote_profile_times';
  const 行 = await 远端句柄().selectFrom(表).selectAll().where('user_id', '=', user_id).executeTakeFirst();
  const 时间们 = JSON.parse(行?.times_json ?? '{}');
  if (operation === 'get') for (const 文档 of 文档们) Object.assign(文档, 时间们);
  else {
    const times_json = JSON.stringify({ ...(operation === 'update' && 时间们), ...只留时间(data) });
    await 远端句柄().replaceInto(表).values({ user_id, times_json }).execute();
  }
}

/** 约好的服务不收编号已经有了的那一份：是谁写的，它不看。 */
async function 已经有了({ json: { operation, collection, data } }: 参数, userId: string): Promise<boolean> {
  if (!设置.只照约定 || operation !== 'add') return false;
  const 文档们 = await new Vorbel规范存储(远端句柄()).读取(userId, collection, { 含已用完: true });
  return 文档们.some(({ _id }) => _id === data?._id);
}

export const 远端文档存取: 接口 = 实现契约(
  文档契约,
  检查系统用户登录.绑定(
    接口逻辑.构造(
      存取.获得插件们(),
      async (参数: unknown, 上游: 上游, 附加参数): Promise<Either<'请求无效', 文档结果>> => {
        if (await 已经有了(参数 as 参数, 上游.userId)) return new Left('请求无效');
        const 结果 = await 存取.调用(参数 as 参数, 上游, 附加参数);
        if (结果.isRight()) await 带上时间(参数 as 参数, 上游.userId, 结果.assertRight().getRight());
        return 结果;
      },
    ),
  ) as never,
);
