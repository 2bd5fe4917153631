/*
 * Describes a set of data changes for a shared harness that runs them under bad conditions. In
 * each entry 做 makes the change through the app's own functions, 别处 writes straight to the service
 * as if from elsewhere, and 看 reads back the state to compare. Some entries add 再改, a follow-up
 * change made through the app. The changes in 做 and 别处 touch different data, so losing either one
 * shows in what 看 returns.
 */
import { readFileSync } from 'node:fs';
import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import { 世界 } from '../../../../tests/fake-service';
import { type 装备, 装备模式 } from '../../../toolkit/contracts/api/products';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 取用户业务日期 } from '../session/business-day';
import { 获得当前用户id } from '../session/current-user';
import { 合并离线打卡, 排入离线打卡 } from './checkin-queue';
import { 修改饮食记录份量, 删除饮食记录, 添加饮食记录, 读取饮食记录 } from './diet-records';
import { 记录功能引导完成 } from './first-run';
import { 改写餐照 } from './meal-photos';
import { 删除记忆条目, 手动添加记忆, 读取记忆列表, 重点记住记忆 } from './memories';
import { 添加生理期开始日期 } from './periods';
import { 标记协议装备已变 } from './product-links';
import { 修改装备们 } from './products';
import { 更新用户档案 } from './profiles';

// The app's functions and the direct service calls below must meet the same fake world, so the
// request, network and platform modules are all replaced by it.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 我 = () => 获得当前用户id() ?? '';
const 最新在前 = { orderBy: { field: 'generatedAt', direction: 'desc' } };
/**
 * Asks for used-up items as well, and newest first, so 读 can take the first document as the
 * latest.
 */
const 都读 = async (问: 问替身, collection: string): Promise<JSON对象[]> =>
  (await 问('database', { operation: 'get', collection, includeUsedUp: true, ...最新在前 })).data;
// biome-ignore lint/suspicious/noExplicitAny: 各个集合的样子不同，由看的人来挑。
const 读 = async (问: 问替身, collection: string): Promise<any> => (await 都读(问, collection))[0];
const 在别处改 = (问: 问替身, collection: string, documentId: string, data: object) =>
  问('database', { operation: 'update', collection, documentId, data });

const 产品 = (id: string): 装备 => 装备模式.parse({ id, name: id, type: 'skincare' });
/**
 * Removes any existing 霜 before adding it, so applying the change twice still leaves just one.
 */
const 放上架 = (现有: 装备[]) => [...现有.filter(({ id }) => id !== '霜'), 产品('霜')];
/**
 * Sorted names, so only the contents count and not the order. No document yet gives an empty list.
 */
const 架上的 = async (问: 问替身) =>
  ((await 读(问, 'user_assets'))?.assets ?? []).map(({ name }: 装备) => name).toSorted();

/**
 * Uploads a real image from the project and returns the URL the service gives it.
 */
async function 传餐照(问: 问替身): Promise<string> {
  const 表单 = new FormData();
  表单.set('kind', 'journey');
  表单.set('files', new Blob([readFileSync('public/images/objects/camera.webp')]), '饭.webp');
  return (await 问('file/upload', 表单)).url;
}
/**
 * Throws when the sample account has no meal today, so a missing fixture is not mistaken for a
 * lost change.
 */
const 今天的头一样 = async () => {
  const [记录] = await 读取饮食记录(取用户业务日期());
  if (!记录) throw new Error('样例账号今天没有饮食');
  return 记录;
};
/**
 * Food and amount form one string, and duplicates are kept, so a record added twice shows up as
 * two entries.
 */
const 今天吃的 = async (问: 问替身) =>
  (await 都读(问, 'diet_records'))
    .filter(({ date }) => date === 取用户业务日期())
    .map(({ foodName, amount }) => `${foodName} ${amount}`)
    .toSorted();
const 在别处吃 = (问: 问替身) =>
  问('database', {
    ...{ operation: 'add', collection: 'diet_records' },
    data: { foodName: '梨', amount: 80, date: 取用户业务日期(), meal: 'snack', operationId: '梨' },
  });
/**
 * The weight is part of the string, so a change to the weight alone is also noticed.
 */
const 记忆们 = async (问: 问替身) =>
  (await 问('memory/list', {})).memories.map(({ content, weight }: JSON对象) => `${content} ${weight}`).toSorted();
const 在别处记 = (问: 问替身) => 问('memory/add', { content: '怕晒', category: '困扰', source: 'manual' });

走遍坏日子({
  加一件产品: {
    // Passes a function, not a finished list, so the change can be worked out from whatever shelf
    // it is given.
    做: () => 修改装备们(放上架),
    别处: async (问) => {
      // Reads the current shelf first because the update sends the whole list; sending 水 alone
      // would drop the rest.
      const { _id, assets } = await 读(问, 'user_assets');
      await 在别处改(问, 'user_assets', _id, { assets: [...assets, 产品('水')] });
    },
    看: 架上的,
  },
  加头一件产品: {
    种子: 'new',
    做: () => 修改装备们(放上架),
    别处: async (问) => {
      // A new account may have no shelf document, so this starts from an empty list and adds one
      // instead of updating.
      const assets = [...((await 读(问, 'user_assets'))?.assets ?? []), 产品('水')];
      await 问('database', { operation: 'add', collection: 'user_assets', data: { assets } });
    },
    看: 架上的,
  },
  产品变了要在计划里标出来: {
    做: async (问) => {
      const { days } = (await 读(问, 'user_protocols')).weeklyProtocol;
      // Takes the first plan item linked to a product, so the sample plan must contain at least
      // one.
      await 标记协议装备已变(days.flat().find(({ linkedAssetId }: JSON对象) => linkedAssetId).linkedAssetId);
    },
    别处: async (问) => {
      const { _id, weeklyProtocol } = await 读(问, 'user_protocols');
      // Unticks the first item of the first day, a different field from the product mark set in 做.
      await 问('protocol/toggle', { documentId: _id, itemId: weeklyProtocol.days[0][0].id, completed: false });
    },
    看: async (问) => {
      const { days } = (await 读(问, 'user_protocols')).weeklyProtocol;
      return days.flat().map(({ id, completed, assetDataChanged }: JSON对象) => [id, completed, assetDataChanged]);
    },
  },
  改体重: {
    做: () => 更新用户档案(我(), { weight: 51 }),
    // A second value, 52 after 51, so the result tells which of the two writes was kept.
    再改: () => 更新用户档案(我(), { weight: 52 }),
    别处: async (问) =>
      void (await 在别处改(问, 'user_profiles', (await 读(问, 'user_profiles'))._id, { height: 171 })),
    看: async (问) => {
      // Gender and nickname are changed by neither side; they are here to show whether a write of
      // one field wiped the others.
      const { height, weight, gender, nickname } = await 读(问, 'user_profiles');
      return { height, weight, gender, nickname };
    },
  },
  记下引导走完了: {
    做: () => 记录功能引导完成(我(), { forcedV3: true }),
    别处: async (问) => {
      const { _id, onboardingStages } = await 读(问, 'user_profiles');
      // The existing stages are spread in first, so this adds a key without dropping those already
      // recorded.
      await 在别处改(问, 'user_profiles', _id, { onboardingStages: { ...onboardingStages, 别处: true } });
    },
    看: async (问) => (await 读(问, 'user_profiles')).onboardingStages,
  },
  服务也知道引导走完了: {
    种子: 'new',
    写到: 'onboarding/complete',
    // Tries once more straight after a failure; a second failure is passed on.
    做: () => 记录功能引导完成(我()).catch(() => 记录功能引导完成(我())),
    别处: (问) => 问('me/experience-improvement', { enabled: false }),
    看: async (问) => {
      // One value belongs to each side: the first to 做, the second to 别处.
      const { hasOnboarded, experienceImprovementEnabled } = await 问('me', {});
      return [hasOnboarded, experienceImprovementEnabled];
    },
  },
  断网时打的勾: {
    写到: 'protocol/merge-checkins',
    做: async (问) => {
      世界.在手机上 = true;
      const { _id: protocolId, version, weeklyProtocol } = await 读(问, 'user_protocols');
      const 公共 = { protocolId, baseVersion: version, businessDate: weeklyProtocol.startDate };
      // Takes back a tick on the morning item, while 别处 changes the evening one, so a proper merge
      // keeps both.
      排入离线打卡(我(), { ...公共, itemId: 'd1-am-cleanse', baseCompleted: true, completed: false });
      // Captured before the loop, which stops if the token changes, so the queue is not sent under
      // another login.
      const [用户id, token] = [我(), 世界.token];
      // 没送到的留在队里，网络回来再送。
      for (let 次 = 1; 次 <= 2 && 世界.token === token; 次 += 1) await 合并离线打卡(用户id);
    },
    别处: async (问) => {
      const { _id } = await 读(问, 'user_protocols');
      await 问('protocol/toggle', { documentId: _id, itemId: 'd1-pm-cleanse', completed: false });
    },
    看: async (问) => {
      const { days } = (await 读(问, 'user_protocols')).weeklyProtocol;
      return days.flat().map(({ id, completed }: JSON对象) => [id, completed]);
    },
  },
  加餐照: {
    做: async (问) => {
      const 照片 = await 传餐照(问);
      // The upload happens once, outside the callback, so working out the list again reuses the
      // same photo.
      await 改写餐照(取用户业务日期(), 'snack', (照片们) => [...照片们, 照片]);
    },
    别处: async (问) => {
      const 原来的 = (await 都读(问, 'meal_photos')).find(({ meal }) => meal === 'snack');
      // Sends the existing snack photos together with the new one, or just the new one when there
      // are none.
      const photos = [...((原来的?.photos as string[]) ?? []), await 传餐照(问)];
      const data = { date: 取用户业务日期(), meal: 'snack', photos };
      await 问('database', { operation: 'add', collection: 'meal_photos', data });
    },
    // Compares the number of photos for each meal, not their URLs.
    看: async (问) =>
      (await 都读(问, 'meal_photos')).map(({ meal, photos }) => [meal, (photos as string[]).length]).toSorted(),
  },
  记一样吃的: {
    做: () => 添加饮食记录({ 名称: '粥', 热量: 90, 克数: 200, 日期: 取用户业务日期(), 餐次: 'lunch' }),
    // Looks the record up again by name, because its id is only known once it has been read back.
    再改: async () => {
      const 粥 = (await 读取饮食记录(取用户业务日期())).find(({ foodName }) => foodName === '粥');
      await 删除饮食记录(粥?._id ?? '');
    },
    别处: 在别处吃,
    看: 今天吃的,
    迟到算没成: true,
  },
  改吃了多少: {
    做: async () => 修改饮食记录份量(await 今天的头一样(), 33, 44),
    // New numbers for both values, so the second edit can be told apart from the 33 and 44 of the
    // first.
    再改: async () => 修改饮食记录份量(await 今天的头一样(), 55, 66),
    别处: 在别处吃,
    看: 今天吃的,
  },
  删一样吃的: {
    做: async () => 删除饮食记录((await 今天的头一样())._id),
    别处: 在别处吃,
    看: 今天吃的,
    迟到算没成: true,
  },
  记生理期: {
    做: () => 添加生理期开始日期(取用户业务日期()),
    // A start date years before today's, so the two records cannot be taken for the same day.
    别处: (问) =>
      问('database', { operation: 'add', collection: 'user_menstrual_cycles', data: { startDate: '2020-01-01' } }),
    看: async (问) => (await 都读(问, 'user_menstrual_cycles')).map(({ startDate }) => startDate).toSorted(),
  },
  记一条记忆: {
    写到: 'memory/add',
    做: () => 手动添加记忆('爱喝茶', '偏好', []),
    // Finds the memory by its text and deletes it, undoing what 做 added.
    再改: async () => {
      const 茶 = (await 读取记忆列表()).find(({ content }) => content === '爱喝茶');
      await 删除记忆条目(茶?._id ?? '');
    },
    别处: 在别处记,
    看: 记忆们,
    迟到算没成: true,
  },
  重点记住: {
    写到: 'memory/emphasize',
    做: async () => {
      const [记忆] = await 读取记忆列表();
      if (记忆) await 重点记住记忆(记忆);
    },
    别处: 在别处记,
    看: 记忆们,
    迟到算没成: true,
  },
  忘掉一条: {
    写到: 'memory/delete',
    做: async () => {
      const [记忆] = await 读取记忆列表();
      // Without a memory to delete the case would prove nothing, so it fails here instead.
      if (!记忆) throw new Error('样例账号没有记忆');
      await 删除记忆条目(记忆._id);
    },
    别处: 在别处记,
    看: 记忆们,
    迟到算没成: true,
  },
});
