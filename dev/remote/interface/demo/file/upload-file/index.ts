import { 接口逻辑 } from '../../../../../../service/framework/logic';
import { Form参数解析插件 } from '../../../../../../service/framework/plugins';
import { Right } from '../../../../../../service/framework/result';
import { 实现契约 } from '../../../../../../service/interface-logic/project/app-interface';
import { 示例上传契约 } from '../../../../../../web/toolkit/contracts/api/demo';

/** 不用登录就能来，所以文件连内存也不进。 */
const 参数 = new Form参数解析插件(示例上传契约.正文, { 不留内容: true });

/** 数一数收到了什么。 */
const 收文件 = 接口逻辑.构造([参数], async ({ form: { files } }) => {
  return new Right({
    message: `收到 ${files.length} 个文件`,
    files: files.map(({ originalname, size }) => ({ name: originalname, size })),
  });
});

export default 实现契约(示例上传契约, 收文件);
