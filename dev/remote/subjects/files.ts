import { Right } from '../../../service/framework/result';
import { 造应用接口 } from '../../../service/interface-logic/project/app-interface';
import { 删除文件契约 } from '../../../web/toolkit/contracts/api/files';
import { 没人用 } from '../model/files';
import { 远端句柄 } from '../model/schema';
import { 设置 } from '../settings';
import { type 主题, 写迁移 } from './subject';

export const 文件: 主题 = {
  迁移们: [
    写迁移(
      'remote-file-0001',
      'create table remote_let_go_file (id text primary key references vorbel_file (id) on delete cascade) strict',
    ),
  ],
  接口们: [
    造应用接口(删除文件契约, async (用户id, { id }) => {
      const 删 = 远端句柄().deleteFrom('vorbel_file').where('id', '=', id).where('user_id', '=', 用户id);
      await (设置.只照约定 ? 删 : 删.where(没人用())).execute();
      return new Right({});
    }),
  ],
};
