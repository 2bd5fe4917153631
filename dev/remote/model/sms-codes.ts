import { createHmac, timingSafeEqual } from 'node:crypto';
import { v4 as randomUUID } from 'uuid';
import { type Either, Left, Right } from '../../../service/framework/result';
import { 获得宿主 } from '../../../service/global/host';
import type { 验证码错误 } from '../../../web/toolkit/contracts/api/sign-in';
import { 临时替换 } from '../overrides';
import { 远端事务 } from './schema';

const 重发秒数 = 60;
const 有效毫秒 = 5 * 60_000;
const 最多尝试 = 5;

/** 验证码由编号和签名密钥算出，不用存下来。 */
function 算出验证码(编号: string): string {
  if (临时替换.验证码) return 临时替换.验证码;
  const 摘要 = createHmac('sha256', 获得宿主().签名密钥).update(`短信验证码:${编号}`).digest();
  return String(摘要.readUInt32BE() % 1_000_000).padStart(6, '0');
}

/** 一分钟内再来，给的是同一条：不再发短信，也不多一次猜的机会。 */
export function 发送验证码(手机号: string) {
  const 现在 = Date.now();
  return 远端事务(async (事务) => {
    await 事务.deleteFrom('remote_sms_code').where('expires_at', '<=', 现在).execute();
    const 上一条 = await 事务
      .selectFrom('remote_sms_code')
      .select(['id', 'created_at'])
      .where('phone', '=', 手机号)
      .where('created_at', '>', 现在 - 重发秒数 * 1000)
      // 钟往回拨过，以后发的就不算。
      .where('created_at', '<=', 现在)
      .executeTakeFirst();
    const { id, created_at } = 上一条 ?? { id: randomUUID(), created_at: 现在 };
    if (!上一条) {
      await 事务.deleteFrom('remote_sms_code').where('phone', '=', 手机号).execute();
      await 事务
        .insertInto('remote_sms_code')
        .values({ id, phone: 手机号, attempts: 0, created_at, expires_at: 现在 + 有效毫秒 })
        .execute();
    }
    return {
      verificationId: id,
      retryAfterSeconds: Math.ceil((created_at - 现在) / 1000) + 重发秒数,
      // 没有短信可发，所以直接告诉页面。
      testCode: 算出验证码(id),
    };
  });
}

/** 对了就用掉；错了也算一次。 */
export function 核对验证码(
  编号: string,
  手机号: string,
  验证码: string,
): Promise<Either<(typeof 验证码错误)[number], 手机号已核对>> {
  return 远端事务(async (事务) => {
    const 记录 = await 事务
      .selectFrom('remote_sms_code')
      .select('attempts')
      .where('id', '=', 编号)
      .where('phone', '=', 手机号)
      .where('expires_at', '>', Date.now())
      .executeTakeFirst();
    if (!记录) return new Left('验证码已失效，请重新获取');
    if (记录.attempts >= 最多尝试) return new Left('验证码错误次数太多，请重新获取');
    if (!timingSafeEqual(Buffer.from(验证码), Buffer.from(算出验证码(编号)))) {
      await 事务
        .updateTable('remote_sms_code')
        .set({ attempts: 记录.attempts + 1 })
        .where('id', '=', 编号)
        .execute();
      return new Left('验证码不正确');
    }
    await 事务.deleteFrom('remote_sms_code').where('id', '=', 编号).execute();
    return new Right({ 手机号 });
  });
}

type 手机号已核对 = { 手机号: string };
