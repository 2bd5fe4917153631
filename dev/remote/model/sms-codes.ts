/*
 * Issues and checks short-lived sign-in codes for phone numbers. 发送验证码 stores a row with the
 * sending time and an attempt count, and 核对验证码 recomputes the code from the phone and that time.
 * Both must therefore use the very same created_at, or the codes would differ.
 */
import { createHmac, timingSafeEqual } from 'node:crypto';
import { v4 as randomUUID } from 'uuid';
import { type Either, Left, Right } from '../../../service/framework/result';
import { 获得宿主 } from '../../../service/global/host';
import { 猜测限制 } from '../../../service/interface-logic/user/guess-limit';
import type { 验证码错误 } from '../../../web/toolkit/contracts/api/sign-in';
import { 临时替换 } from '../overrides';
import { 远端事务 } from './schema';

const 重发秒数 = 60;
const 有效毫秒 = 5 * 60_000;
const 最多尝试 = 5;

/** 每次要验证码都有自己的五次机会，别人用不掉；全部加起来，还是猜不中。 */
const 猜验证码 = new 猜测限制({ 名字: 10, 地址: 500, 最长停顿: 15 * 60_000 });

/** 验证码由号码、发短信的时间和签名密钥算出，不用存下来。 */
function 算出验证码(手机号: string, 发出时间: number): string {
  if (临时替换.验证码) return 临时替换.验证码;
  const 摘要 = createHmac('sha256', 获得宿主().签名密钥).update(`短信验证码:${手机号}:${发出时间}`).digest();
  // The first four bytes are read as a number and cut to six digits: 4000000042 leaves 42, which
  // is padded to 000042.
  return String(摘要.readUInt32BE() % 1_000_000).padStart(6, '0');
}

/** 一分钟内再来，不再发短信：验证码还是那一条里的，编号是各人自己的。 */
export function 发送验证码(手机号: string) {
  const 现在 = Date.now();
  return 远端事务(async (事务) => {
    await 事务.deleteFrom('remote_sms_code').where('expires_at', '<=', 现在).execute();
    const 上一条 = await 事务
      .selectFrom('remote_sms_code')
      .select('created_at')
      .where('phone', '=', 手机号)
      .where('created_at', '>', 现在 - 重发秒数 * 1000)
      // 钟往回拨过，以后发的就不算。
      .where('created_at', '<=', 现在)
      .executeTakeFirst();
    // Reusing the earlier time gives the same code again, and the expiry counts from that time
    // too, so asking again does not extend it.
    const created_at = 上一条?.created_at ?? 现在;
    const id = randomUUID();
    await 事务
      .insertInto('remote_sms_code')
      .values({ id, phone: 手机号, attempts: 0, created_at, expires_at: created_at + 有效毫秒 })
      .execute();
    // If the message went out 20 seconds ago, the wait is -20 + 60 = 40 seconds; for a new one it
    // is 60.
    return {
      verificationId: id,
      retryAfterSeconds: Math.ceil((created_at - 现在) / 1000) + 重发秒数,
      // 没有短信可发，所以直接告诉页面。
      testCode: 算出验证码(手机号, created_at),
    };
  });
}

type 要核对的 = { verificationId: string; phone: string; code: string };

/** 对了，那条短信就用掉了；错了也算一次。`来处`：从哪个地址或哪个账号来。 */
export function 核对验证码(
  { verificationId: 编号, phone: 手机号, code: 验证码 }: 要核对的,
  来处: string,
): Promise<Either<(typeof 验证码错误)[number], 手机号已核对>> {
  return 远端事务(async (事务) => {
    const 记录 = await 事务
      .selectFrom('remote_sms_code')
      .select(['attempts', 'created_at'])
      .where('id', '=', 编号)
      .where('phone', '=', 手机号)
      .where('expires_at', '>', Date.now())
      .executeTakeFirst();
    // An unknown id, another phone number and an expired row all get this one answer.
    if (!记录) return new Left('验证码已失效，请重新获取');
    if (记录.attempts >= 最多尝试) return new Left('验证码错误次数太多，请重新获取');
    // Gives a function when the guess may go ahead; calling it further down reports that the guess
    // was right.
    const 猜对了 = 猜验证码.开始(手机号, 来处);
    if (!猜对了) return new Left('尝试次数太多，请稍后再试');
    // timingSafeEqual throws on buffers of different length, so the code must have as many bytes
    // as the computed one.
    if (!timingSafeEqual(Buffer.from(验证码), Buffer.from(算出验证码(手机号, 记录.created_at)))) {
      await 事务
        .updateTable('remote_sms_code')
        .set({ attempts: 记录.attempts + 1 })
        .where('id', '=', 编号)
        .execute();
      return new Left('验证码不正确');
    }
    猜对了();
    // Matching on phone and sending time removes the rows of all requests that shared this
    // message, while rows of another message stay.
    const 这条短信的 = 事务.deleteFrom('remote_sms_code').where('phone', '=', 手机号);
    await 这条短信的.where('created_at', '=', 记录.created_at).execute();
    return new Right({ 手机号 });
  });
}

type 手机号已核对 = { 手机号: string };
