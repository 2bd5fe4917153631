import { 接口逻辑 } from '../../../../../../service/framework/logic';
import { JSON参数解析插件, WebSocket插件 } from '../../../../../../service/framework/plugins';
import { Right } from '../../../../../../service/framework/result';
import { 实现契约 } from '../../../../../../service/interface-logic/project/app-interface';
import { 示例推送契约 } from '../../../../../../web/toolkit/contracts/api/demo';

const 步骤间隔 = 300;
const 步骤们 = ['收到请求', '正在处理：1/3', '正在处理：2/3', '正在处理：3/3'];

/** 先推送每一步，再回答；页面在通道上说的话，原样念回去。 */
const 推送进度 = 接口逻辑.构造([new JSON参数解析插件(示例推送契约.正文), new WebSocket插件()], async ({ 推送通道 }) => {
  推送通道?.当收到((文本) => void 推送通道.推送({ data: `服务收到：${文本}` }));
  for (const data of 步骤们) {
    if (!(await 推送通道?.推送({ data }))) break;
    await new Promise((完成) => setTimeout(完成, 步骤间隔));
  }
  return new Right({});
});

export default 实现契约(示例推送契约, 推送进度);
