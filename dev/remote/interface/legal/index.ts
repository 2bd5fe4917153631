import { 虚拟文件返回器 } from '../../../../service/framework/host/file-returners';
import { 接口 } from '../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../service/framework/logic';
import { Right } from '../../../../service/framework/result';
import { 写出协议网页 } from '../../../../web/app/shell/legal/pages';

export default 写出协议网页(process.env).map(
  ([路径, fileContent]) =>
    new 接口(
      路径,
      'get',
      接口逻辑.构造([], async () => new Right({ fileContent, MIMEType: 'text/html; charset=utf-8' })),
      new 虚拟文件返回器(),
    ),
);
