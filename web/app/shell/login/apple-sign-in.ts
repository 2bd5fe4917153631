/*
 * Signs in with Apple on iOS and remembers the name that came along. The plugin's reply is
 * checked, its credentials go to the server with the sign-in environment, and the returned token
 * is stored before the name is. 读取Apple姓名 later turns the stored name into a display name.
 */
import * as z from 'zod';
import { 苹果登录契约 } from '../../../toolkit/contracts/api/sign-in';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静取得 } from '../../../toolkit/request/call';
import { VorbelAppleAuth, 有插件, 获得平台 } from '../native/plugins';
import { 写入存储, 存储键, 读取存储JSON } from '../storage-keys';
import { 读取登录环境 } from './requests';

const 登录回答模式 = z.object({
  authorizationCode: z.string(),
  identityToken: z.string(),
  nonce: z.string(),
  givenName: z.string().nullish(),
  familyName: z.string().nullish(),
});
const 姓名模式 = z.object({ givenName: z.string(), familyName: z.string() });

export async function 执行Apple登录(): Promise<void> {
  if (获得平台() !== 'ios' || !有插件('VorbelAppleAuth')) throw new Error('当前平台不支持 Apple 登录');
  // Taking the names out here keeps them out of the request body.
  const { givenName, familyName, ...凭据 } = 登录回答模式.parse(await VorbelAppleAuth.signIn());
  const { token } = await 安静取得(苹果登录契约, { ...凭据, ...(await 读取登录环境()) });
  API管理器.设置token(token);
  记住姓名({ givenName: givenName ?? '', familyName: familyName ?? '' });
}

const 有字 = ({ givenName, familyName }: z.infer<typeof 姓名模式>) => `${givenName}${familyName}`.trim() !== '';

/** 只有第一次登录才给姓名，之后的空白不能盖掉它。 */
function 记住姓名(姓名: z.infer<typeof 姓名模式>): void {
  // A blank name is still written when nothing better is stored, because the mere presence of the
  // record makes 来自Apple true.
  const 旧的 = 读取存储JSON(存储键.Apple姓名, 姓名模式);
  if (!有字(姓名) && 旧的 && 有字(旧的)) return;
  写入存储(存储键.Apple姓名, JSON.stringify(姓名));
}

export function 读取Apple姓名(): { 来自Apple: boolean; 名字: string } {
  const 姓名 = 读取存储JSON(存储键.Apple姓名, 姓名模式);
  if (!姓名) return { 来自Apple: false, 名字: '' };
  const [名, 姓] = [姓名.givenName.trim(), 姓名.familyName.trim()];
  // Chinese joins family and given name without a space; other languages use the given name, or
  // the family name if that is blank. The result is cut to 20 UTF-16 units.
  return { 来自Apple: true, 名字: (获得当前语言() === 'zh-CN' ? 姓 + 名 : 名 || 姓).slice(0, 20) };
}
