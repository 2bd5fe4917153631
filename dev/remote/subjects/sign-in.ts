/*
 * Signs users in with a phone code or an Apple identity token. Both routes check the proof first,
 * then obtain the account through 登录应用账号 with the device details, and finally sign a token from
 * its claims. 客户端插件 supplies the version and browser identifier from which 认出设备 derives the
 * platform.
 */
import { UnsecuredJWT } from 'jose';
import * as z from 'zod';
import { 接口逻辑 } from '../../../service/framework/logic';
import { JSON参数解析插件, 自定义插件 } from '../../../service/framework/plugins';
import { Left, Right } from '../../../service/framework/result';
import { jwt插件 } from '../../../service/global/plugin';
import { 实现契约 } from '../../../service/interface-logic/project/app-interface';
import { 来处插件 } from '../../../service/interface-logic/user/sign-in';
import { 发送验证码契约, 手机登录契约, 核对验证码契约, 苹果登录契约 } from '../../../web/toolkit/contracts/api/sign-in';
import { 造公开接口 } from '../interface/remote-endpoint';
import { 登录应用账号, 读登录声明 } from '../model/accounts';
import { 发送验证码, 核对验证码 } from '../model/sms-codes';
import type { 主题 } from './subject';

/** 登录的请求不写平台；设备号的来源和浏览器标识里看得出。 */
const 各平台的迹象 = { harmony: /oaid|harmony/i, android: /android/i, ios: /idfv|keychain|iphone|ipad/i };

type 客户端 = { 版本: string; 标识: string };

const 客户端插件 = new 自定义插件<{ 客户端: 客户端 }, never>(
  z.never(),
  z.object({ 客户端: z.object({ 版本: z.string(), 标识: z.string() }) }),
  async ({ headers }) =>
    new Right({
      客户端: { 版本: String(headers['x-vorbel-app-version'] ?? ''), 标识: String(headers['user-agent'] ?? '') },
    }),
);

/** 只有手机上的应用才报版本。 */
function 认出设备({ 版本, 标识 }: 客户端, 设备?: { source: string }): { platform: string; appVersion: string } {
  // The first match wins and harmony is listed first, so an identifier naming both harmony and
  // android counts as harmony.
  const 认出的 = Object.entries(各平台的迹象).find(([, 迹象]) => 迹象.test(`${设备?.source} ${标识}`));
  // Without a version the platform is web, even for an iPhone's browser; the version is cut to 50
  // characters.
  return { platform: (版本 && 认出的?.[0]) || 'web', appVersion: 版本.slice(0, 50) };
}

const 用验证码登录 = 接口逻辑.构造(
  [new JSON参数解析插件(核对验证码契约.正文), 来处插件, 客户端插件, jwt插件.签名器],
  async (请求) => {
    const { json, 来处 = '', 客户端, signJwt } = 请求;
    const 核对 = await 核对验证码(json, 来处);
    // A wrong code ends here, before an account is looked up or created.
    if (核对.isLeft()) return 核对.assertLeft();
    const userId = await 登录应用账号({ 手机号: json.phone }, json.timeZone, 认出设备(客户端, json.device));
    return new Right({ token: await signJwt(await 读登录声明(userId)) });
  },
);

/**
 * 开发时的样子：只认模拟手机造的、没有签名的令牌，里面是 `{sub, nonce}`。
 * 真手机的令牌要向签发方核对，替身做不到，所以不收。
 */
function 读出账号(令牌: string, nonce: string): string | undefined {
  try {
    const { payload } = UnsecuredJWT.decode<{ nonce?: unknown }>(令牌);
    // The nonce ties the token to this request; a different one gives no account.
    return payload.nonce === nonce ? payload.sub : undefined;
  } catch {
    // Decoding throws on a malformed or signed token, and the caller turns undefined into a
    // refusal.
    return undefined;
  }
}

const 苹果登录 = 接口逻辑.构造(
  [new JSON参数解析插件(苹果登录契约.正文), 客户端插件, jwt插件.签名器],
  async ({ json, 客户端, signJwt }) => {
    const 苹果账号 = 读出账号(json.identityToken, json.nonce);
    if (!苹果账号) return new Left('Apple 登录验证失败，请重试');
    const userId = await 登录应用账号({ 苹果账号 }, json.timeZone, 认出设备(客户端, json.device));
    return new Right({ token: await signJwt(await 读登录声明(userId)) });
  },
);

/**
 * Sending a phone number alone gets the verify action whether or not the number is known; a token
 * comes only from the last two endpoints.
 */
export const 登录: 主题 = {
  接口们: [
    // 只凭号码不放人进来，认得的号码也要验证码。
    造公开接口(
      手机登录契约,
      async ({ phone }) => new Right({ action: 'verify' as const, ...(await 发送验证码(phone)) }),
    ),
    造公开接口(发送验证码契约, async ({ phone }) => new Right(await 发送验证码(phone))),
    实现契约(核对验证码契约, 用验证码登录),
    实现契约(苹果登录契约, 苹果登录),
  ],
};
