/*
 * Turns a sentence or a meal photo into a list of foods. Text goes straight to the parser, while a
 * photo is first mapped to one of the sample meals, whose sentence takes the same path. The
 * function and the form endpoint share these steps, but only the form stores the picture.
 */
import { createHash } from 'node:crypto';
import { v4 as 新编号 } from 'uuid';
import { Left, Right } from '../../../service/framework/result';
import { 照片太多了 } from '../../../web/toolkit/contracts/api/files';
import { 食物服务契约, 餐照识别契约 } from '../../../web/toolkit/contracts/api/food';
import type { 语言 } from '../../../web/toolkit/contracts/language';
import { 解析食物 } from '../food/parse';
import { 实现函数 } from '../functions/function';
import { 造表单接口 } from '../interface/remote-endpoint';
import { 存放文件, 认出图片 } from '../model/files';
import { 只做一次 } from '../model/per-user';
import type { 主题 } from './subject';

/** 替身不看照片：同一张图总是同一顿示例餐。 */
const 示例餐们 = [
  '两片全麦吐司，一个煎蛋，一杯牛奶',
  '一碗米饭，番茄炒蛋，西兰花',
  '一碗牛肉面，100克黄瓜',
  '鸡胸肉，沙拉，一个红薯',
  '十个饺子，一碗蛋花汤',
  '三文鱼，一碗糙米饭，芦笋',
];

/**
 * Reads the first four bytes of the hash as a number and takes the remainder by six: 20 leaves 2,
 * the beef noodles.
 */
const 挑示例餐 = (照片: Uint8Array) =>
  示例餐们[createHash('sha256').update(照片).digest().readUInt32BE() % 示例餐们.length] as string;

const 列出食物 = (句子: string, 语言?: 语言) =>
  解析食物(句子, 语言).map((食物) => ({ id: 新编号(), ...食物, per100g: true }));

/**
 * Keyed by user and operation id, so a resend doesn't run the work again and hand out new food
 * ids.
 */
const 食物服务 = 实现函数(食物服务契约, (用户id, 请求) =>
  只做一次(用户id, 请求.operationId, async () => {
    if (请求.action === 'parse') return { success: true, foods: 列出食物(请求.text, 请求.locale) };
    // Cuts off the data URL's head up to the first comma. Without a comma the search gives -1, so
    // the cut starts at 0 and keeps the whole text.
    const 照片 = Buffer.from(请求.img.slice(请求.img.indexOf(',') + 1), 'base64');
    if (!认出图片(照片)) return { success: false, error: '只支持 JPEG、PNG 或 WebP 图片' };
    return { success: true, foods: 列出食物(挑示例餐(照片), 请求.locale) };
  }),
);

export const 食物: 主题 = {
  函数们: [食物服务],
  接口们: [
    造表单接口(餐照识别契约, async (用户id, { locale, operationId }, [图片, 多余的]) => {
      if (!图片 || 多余的) return new Left('请选择一张图片');
      const 扩展名 = 认出图片(图片.buffer);
      if (!扩展名) return new Left('只支持 JPEG、PNG 或 WebP 图片');
      // The extension jpg needs the type image/jpeg; png and webp match their names.
      const mimeType = `image/${扩展名 === 'jpg' ? 'jpeg' : 扩展名}`;
      const 文件 = await 存放文件(用户id, 图片.buffer, 扩展名, operationId);
      if (!文件) return new Left(照片太多了);
      const 食物组 = 列出食物(挑示例餐(图片.buffer), locale);
      return new Right({ 图片: { ...文件, mimeType, size: 图片.buffer.length }, 食物组, 识别错误: null });
    }),
  ],
  场景们: {
    'food-unrecognised': {
      说明: '头一张餐照存下了却没认出来，再认就好',
      规则们: [{ path: 'diet/analyze', fault: 'odd', data: { 食物组: [], 识别错误: '食物识别暂时失败' }, times: 1 }],
    },
  },
};
