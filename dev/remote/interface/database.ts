import type { 接口 } from '../../../service/framework/interface';
import { 接口逻辑 } from '../../../service/framework/logic';
import type { Either } from '../../../service/framework/result';
import 文档存取 from '../../../service/interface/project/vorbel/database';
import { 检查系统用户登录 } from '../../../service/interface-logic/check/check-login-jwt';
import { 实现契约 } from '../../../service/interface-logic/project/app-interface';
import { 文档契约, type 文档结果, type 文档请求 } from '../../../web/toolkit/contracts/api/documents';
import type { JSON对象 } from '../../../web/toolkit/contracts/envelope';
import { 远端句柄 } from '../model/schema';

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

export const 远端文档存取: 接口 = 实现契约(
  文档契约,
  检查系统用户登录.绑定(
    接口逻辑.构造(
      存取.获得插件们(),
      async (参数: unknown, 上游: 上游, 附加参数): Promise<Either<'请求无效', 文档结果>> => {
        const 结果 = await 存取.调用(参数 as 参数, 上游, 附加参数);
        if (结果.isRight()) await 带上时间(参数 as 参数, 上游.userId, 结果.assertRight().getRight());
        return 结果;
      },
    ),
  ) as never,
);
