import { createHash } from 'node:crypto';
import { setTimeout as 等 } from 'node:timers/promises';
import { v4 as 新编号 } from 'uuid';
import type * as z from 'zod';
import { Left, Right } from '../../../service/framework/result';
import { 照片太多了 } from '../../../web/toolkit/contracts/api/files';
import { 食物服务契约, type 食物项, 餐照识别契约 } from '../../../web/toolkit/contracts/api/food';
import { 解析食物 } from '../food/parse';
import { 实现函数 } from '../functions/function';
import { 造表单接口 } from '../interface/remote-endpoint';
import { 存放文件, 认出图片 } from '../model/files';
import { 只做一次 } from '../model/per-user';
import { 临时替换 } from '../overrides';
import type { 主题, 场景 } from './subject';

type 请求 = z.output<typeof 食物服务契约.正文>;
type 结果 = z.input<typeof 食物服务契约.成功>;

/** 替身不看照片：同一张图总是同一顿示例餐。 */
const 示例餐们 = [
  '两片全麦吐司，一个煎蛋，一杯牛奶',
  '一碗米饭，番茄炒蛋，西兰花',
  '一碗牛肉面，100克黄瓜',
  '鸡胸肉，沙拉，一个红薯',
  '十个饺子，一碗蛋花汤',
  '三文鱼，一碗糙米饭，芦笋',
];

function 挑示例餐(数据地址: string): string | undefined {
  const 内容 = Buffer.from(数据地址.slice(数据地址.indexOf(',') + 1), 'base64');
  if (!认出图片(内容)) return undefined;
  return 示例餐们[createHash('sha256').update(内容).digest().readUInt32BE() % 示例餐们.length];
}

function 查食物(请求: 请求): 结果 {
  const 句子 = 请求.action === 'parse' ? 请求.text : 挑示例餐(请求.img);
  if (句子 === undefined) return { success: false, error: '只支持 JPEG、PNG 或 WebP 图片' };
  return {
    success: true,
    foods: 解析食物(句子, 请求.locale).map((食物) => ({ id: 新编号(), ...食物, per100g: true })),
  };
}

const 认食物 = (认: (请求: 请求) => 结果 | Promise<结果>) =>
  实现函数(食物服务契约, (用户id, 请求) => 只做一次(用户id, 请求.operationId, async () => 认(请求)));
const 食物服务 = 认食物(查食物);

/** 上传的照片也交给这个函数去认，所以一个场景两条路都管。 */
const 换成 = (说明: string, 造: () => (请求: 请求) => 结果 | Promise<结果>): 场景 => ({
  说明,
  服务函数们() {
    return Object.fromEntries([认食物(造())]);
  },
});

const 头一样缺了 = (字段: 'per100g' | 'carbs') => () => (请求: 请求) => {
  const 结果 = 查食物(请求);
  delete 结果.foods?.[0]?.[字段];
  return 结果;
};

export const 食物: 主题 = {
  函数们: [食物服务],
  接口们: [
    造表单接口(餐照识别契约, async (用户id, { locale, operationId }, [图片, 多余的]) => {
      if (!图片 || 多余的) return new Left('请选择一张图片');
      const 扩展名 = 认出图片(图片.buffer);
      if (!扩展名) return new Left('只支持 JPEG、PNG 或 WebP 图片');
      const mimeType = `image/${扩展名 === 'jpg' ? 'jpeg' : 扩展名}`;
      const 文件 = await 存放文件(用户id, 图片.buffer, 扩展名, operationId);
      if (!文件) return new Left(照片太多了);
      const [函数名, 平常的] = 食物服务;
      const img = `data:${mimeType};base64,${Buffer.from(图片.buffer).toString('base64')}`;
      const 认 = 临时替换.服务函数.get(函数名) ?? 平常的;
      const { foods, detail } = 食物服务契约.成功.parse(await 认(用户id, { action: 'recognize', img, locale }));
      const 食物组: 食物项[] = foods ?? [];
      return new Right({ 图片: { ...文件, mimeType, size: 图片.buffer.length }, 食物组, 识别错误: detail ?? null });
    }),
  ],
  场景们: {
    'food-unrecognised': 换成('头一张餐照存下了却没认出来，再认就好', () => {
      let 认过 = false;
      return (请求) => {
        if (请求.action === 'parse' || 认过) return 查食物(请求);
        认过 = true;
        const detail = 请求.locale === 'en-US' ? 'No food could be made out in this photo.' : '这张照片里没看清食物。';
        return { success: false, detail };
      };
    }),
    'food-no-per100g': 换成('头一样食物不是按每 100 克给的', 头一样缺了('per100g')),
    'food-no-carbs': 换成('头一样食物没有碳水', 头一样缺了('carbs')),
    'food-slow': 换成('认食物要 8 秒', () => (请求) => 等(8000, 查食物(请求))),
  },
};
