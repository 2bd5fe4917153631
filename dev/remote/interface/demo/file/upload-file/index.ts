import * as z from 'zod';
import { 接口 } from '../../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../../service/framework/logic';
import { Form参数解析插件 } from '../../../../../../service/framework/plugins';
import { Right } from '../../../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../../../service/framework/returner';

const 参数 = new Form参数解析插件(z.object({ description: z.string().optional() }));

/** 数一数收到了什么；文件不留下。 */
const 收文件 = 接口逻辑.构造([参数], async ({ form: { files } }) => {
  return new Right({
    message: `收到 ${files.length} 个文件`,
    files: files.map(({ originalname, size }) => ({ name: originalname, size })),
  });
});

export default new 接口(
  '/api/demo/file/upload-file',
  'post',
  收文件,
  new 常用接口返回器(
    z.never(),
    z.object({ message: z.string(), files: z.array(z.object({ name: z.string(), size: z.int() })) }),
  ),
);
