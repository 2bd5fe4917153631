import * as z from 'zod';
import { 素材地址 } from '../../../toolkit/assets';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { API管理器 } from '../../../toolkit/request/api-manager';

/** 这组演示的请求。登录得来的令牌只留在演示里，不换掉页面自己的。 */

export const 应用前缀 = '/api/project/vorbel/';
export const 进度路径 = '/api/demo/ws/progress';

const 验证信息模式 = z.object({ verificationId: z.string(), testCode: z.string().optional() });
const 进度模式 = z.object({ step: z.int(), total: z.int() });

export async function 要验证码(phone: string): Promise<z.infer<typeof 验证信息模式>> {
  return 验证信息模式.parse(await API管理器.请求postJson并处理错误(`${应用前缀}auth/phone`, { phone }));
}

export async function 用验证码登录(phone: string, verificationId: string, code: string): Promise<string> {
  const { timeZone } = Intl.DateTimeFormat().resolvedOptions();
  const 正文 = { phone, verificationId, code, timeZone };
  return z.string().parse((await API管理器.请求postJson并处理错误(`${应用前缀}auth/sms/verify`, 正文)).token);
}

/** 给出文件的路径。 */
export async function 上传示例图片(授权token: string): Promise<string> {
  const 路径 = `${应用前缀}file/upload`;
  const 表单 = new FormData();
  表单.set('kind', 'avatar');
  表单.set('files', await (await fetch(素材地址('绒豆', '微笑'))).blob());
  const { url } = await API管理器.通用请求并处理错误(路径, () =>
    API管理器.通用请求(路径, {}, 'POST', 表单, undefined, undefined, undefined, undefined, { 授权token }),
  );
  return z.string().parse(url);
}

/** 回答到了就关上推送连接。 */
export async function 跟随进度(当推送: (进度: z.infer<typeof 进度模式>) => void): Promise<void> {
  const 控制器 = new AbortController();
  const 收到 = (消息: JSON对象) => 当推送(进度模式.parse(消息));
  try {
    await API管理器.请求postJson并处理错误(进度路径, {}, 收到, undefined, undefined, undefined, {
      信号: 控制器.signal,
    });
  } finally {
    控制器.abort();
  }
}

export async function 连得上服务(): Promise<boolean> {
  return (await API管理器.请求postJson('/api/project/is-login', {})).status !== 'unexpected';
}

export async function 关上端口(seconds: number): Promise<void> {
  await API管理器.请求postJson并处理错误('/api/dev/offline', { seconds });
}

/** 只在这一次请求期间让替身捣乱；开发者自己加的规则不动。 */
export async function 捣乱期间<T>(规则: JSON对象 & { path: string }, 做: () => Promise<T>): Promise<T> {
  await API管理器.请求postJson并处理错误('/api/dev/rules', 规则);
  try {
    return await 做();
  } finally {
    const 正文 = JSON.stringify({ path: 规则.path });
    await API管理器.通用请求('/api/dev/rules', { 'Content-Type': 'application/json' }, 'DELETE', 正文);
  }
}
