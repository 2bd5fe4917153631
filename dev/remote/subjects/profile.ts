/*
 * Handles a user's own details: nickname, avatar, phone number and the journey of milestones.
 * Changes to the user row go through 改用户, which also renews the profile's revision, while journey
 * entries carry a version of their own. Photos are accepted only if they belong to the user,
 * checked against the map built by 自己的文件. Each group of writes runs in a transaction.
 */
import type { Kysely } from 'kysely';
import { 接口逻辑 } from '../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../service/framework/plugins';
import { Left, Right } from '../../../service/framework/result';
import { jwt插件 } from '../../../service/global/plugin';
import { 检查系统用户登录 } from '../../../service/interface-logic/check/check-login-jwt';
import { 实现契约, 造事务接口, 造应用接口 } from '../../../service/interface-logic/project/app-interface';
import { 换修订 } from '../../../service/interface-logic/project/normalized/revisions';
import { 读取用户日历 } from '../../../service/interface-logic/project/vorbel-user-calendar-service';
import { 留下令牌 } from '../../../service/interface-logic/user/login-claims';
import type { 修改 } from '../../../service/model/project/schema';
import { type 旅程内容, 旅程契约, type 旅程节点 } from '../../../web/toolkit/contracts/api/journey';
import { 改头像契约, 改昵称契约, 绑定手机号契约 } from '../../../web/toolkit/contracts/api/profile';
import { 计算业务日期差 } from '../../../web/toolkit/contracts/business-date';
import { 存下的手机号, 按手机号找账号 } from '../model/accounts';
import { type 全部表, 认得远端表, 远端事务 } from '../model/schema';
import { 核对验证码 } from '../model/sms-codes';
import { 设置 } from '../settings';
import { type 主题, 写迁移, 属于用户 } from './subject';

declare module '../model/schema' {
  interface 远端表 {
    remote_journey: {
      user_id: string;
      milestone: 旅程节点;
      /**
       * Starts at 1 and grows by one with each stored change; a save must name the version it was
       * based on.
       */
      version: number;
      /**
       * Compared as text to recognise a repeated save, so key order counts.
       */
      content_json: string;
      photo_id: string | null;
      /**
       * Milliseconds of the first save; later saves leave it alone.
       */
      created_at: number;
    };
    /** 账号和那次删除的摘要，看不出是谁；只用来认出重试。 */
    remote_deletion: { digest: string };
  }
}

/** 文件编号 → 链接，只有这个人自己的。 */
async function 自己的文件(库: Kysely<全部表>, 用户id: string): Promise<Map<string, string>> {
  const 文件们 = await 库.selectFrom('vorbel_file').selectAll().where('user_id', '=', 用户id).execute();
  return new Map(文件们.map(({ id, extension }) => [id, `/api/project/vorbel/file/${id}.${extension}`]));
}

/** 这几列也是档案的一部分。 */
async function 改用户(库: Kysely<全部表>, 用户id: string, 资料: 修改<'user'>): Promise<void> {
  await 库.updateTable('user').set(资料).where('id', '=', 用户id).execute();
  // Without a new revision, the user_profiles document would look unchanged although its columns
  // in user have moved on.
  await 换修订(库, 用户id, 'user_profiles', 用户id);
}

const 旅程 = 造应用接口(旅程契约, async (user_id, { request: 请求 }) => {
  return 远端事务(async (事务) => {
    const { timeZone } = await 读取用户日历(事务, user_id);
    const 文件们 = await 自己的文件(事务, user_id);
    // Called once before a save and again for the reply, so the returned entries include the
    // change.
    const 读 = () =>
      事务.selectFrom('remote_journey').selectAll().where('user_id', '=', user_id).orderBy('milestone').execute();
    if (请求.operation === 'save') {
      const { milestone, expectedVersion, photoId: photo_id } = 请求;
      const 行们 = await 读();
      const 原来 = 行们.find((行) => 行.milestone === milestone);
      // Days are counted in the user's time zone from the entry with the lowest milestone. With no
      // entries the count is 0, so a milestone above 0 cannot be saved first; five days after that
      // entry, milestone 7 is still refused.
      const 过了几天 = 行们[0] ? 计算业务日期差(行们[0].created_at, Date.now(), timeZone) : 0;
      const content_json = JSON.stringify(请求.content);
      if (过了几天 < milestone) return new Left('还没到这一天' as const);
      if (photo_id !== null && !文件们.has(photo_id)) return new Left('照片不存在' as const);
      // A save equal to the stored one skips the version check and the write, so a retry after a
      // lost reply succeeds despite its old version. 设置.只照约定 turns this leniency off.
      if (设置.只照约定 || 原来?.content_json !== content_json || 原来.photo_id !== photo_id) {
        // A missing entry counts as version 0. If two devices both hold version 2, the first save
        // makes 3 and the second is refused.
        if ((原来?.version ?? 0) !== expectedVersion) return new Left('这条记录已在别处修改，请重新打开' as const);
        // created_at is left out on purpose of the update: the day count above depends on it
        // staying as first written.
        const 新的 = { version: expectedVersion + 1, content_json, photo_id };
        await 事务
          .insertInto('remote_journey')
          .values({ user_id, milestone, created_at: Date.now(), ...新的 })
          .onConflict((冲突) => 冲突.columns(['user_id', 'milestone']).doUpdateSet(新的))
          .execute();
      }
    }
    // A photo whose file is gone gives a null photoUrl, while its photoId is kept.
    const entries = (await 读()).map(({ milestone, version, content_json, photo_id, created_at }) => ({
      milestone,
      version,
      content: JSON.parse(content_json) as 旅程内容,
      photoId: photo_id,
      photoUrl: 文件们.get(photo_id ?? '') ?? null,
      createdAt: created_at,
    }));
    return new Right({ entries, serverTime: Date.now(), timeZone });
  });
});

const 绑定手机号 = 接口逻辑.构造(
  [new JSON参数解析插件(绑定手机号契约.正文), jwt插件.解析器],
  async ({ json, iat }, { userId: 用户id }: { userId: string }) => {
    const phone = 存下的手机号(json.phone);
    // 换好了，回答却丢了：验证码已经用掉，再来还是成了。
    if (!设置.只照约定 && (await 按手机号找账号(json.phone)) === 用户id) return new Right({ phone });
    // 先核对：不是号码的主人，就不该知道它注册过没有。
    const 核对 = await 核对验证码(json, 用户id);
    if (核对.isLeft()) return 核对.assertLeft();
    return 远端事务(async (事务) => {
      // Looked up within the transaction that writes the number. A number without an account falls
      // back to this user and passes; one held by somebody else is refused.
      if (((await 按手机号找账号(json.phone, 事务)) ?? 用户id) !== 用户id)
        return new Left('这个手机号已绑定其他账号' as const);
      await 改用户(事务, 用户id, { phone });
      await 留下令牌(事务 as never, 用户id, iat);
      return new Right({ phone });
    });
  },
);

/**
 * The primary key on user and milestone is what the journey's upsert conflicts on, so the two must
 * change together.
 */
export const 个人: 主题 = {
  迁移们: [
    写迁移(
      'remote-profile-0001',
      `create table remote_journey (${属于用户}, milestone integer not null, version integer not null,
        content_json text not null, photo_id text, created_at integer not null, primary key (user_id, milestone)) strict`,
      'create table remote_deletion (digest text primary key) strict',
    ),
    写迁移(
      'remote-profile-times-0001',
      'create table remote_profile_times (user_id text primary key references user (id) on delete cascade, times_json text not null) strict',
    ),
  ],
  接口们: [
    旅程,
    造事务接口(改昵称契约, async (事务, 用户id, { nickname }) => {
      await 改用户(认得远端表(事务), 用户id, { nickname });
      return new Right({ nickname });
    }),
    造事务接口(改头像契约, async (事务, 用户id, { avatarUrl }) => {
      const 库 = 认得远端表(事务);
      // The link must equal one of the user's own file links, so an outside address is refused.
      if (![...(await 自己的文件(库, 用户id)).values()].includes(avatarUrl)) return new Left('照片不存在');
      await 改用户(库, 用户id, { avatar_url: avatarUrl });
      return new Right({ avatarUrl });
    }),
    实现契约(绑定手机号契约, 检查系统用户登录.绑定(绑定手机号)),
  ],
};
