/*
 * Recognises skincare products from photos by handing out samples. A front photo yields the first
 * sample not yet on the shelf, and its ingredients are remembered per user; the back photo that
 * follows then gets the matching list. Seeding adds three more products to an existing shelf
 * document.
 */
import { copyFile } from 'node:fs/promises';
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { Left, Right } from '../../../service/framework/result';
import { Vorbel规范读取 } from '../../../service/interface-logic/project/normalized/vorbel-normalized-read';
import { 照片太多了 } from '../../../web/toolkit/contracts/api/files';
import { 成分表识别契约, 没认出产品, 装备模式, 装备识别契约 } from '../../../web/toolkit/contracts/api/products';
import { JSON对象模式 } from '../../../web/toolkit/contracts/envelope';
import { 造表单接口 } from '../interface/remote-endpoint';
import { 存放文件, 文件路径, 认出图片 } from '../model/files';
import { 每用户内存 } from '../model/per-user';
import { 远端句柄 } from '../model/schema';
import { type 文本, 译出 } from '../seeds/content/bilingual';
import type { 放置者 } from '../seeds/placer';
import { 普通的成分, 架上另有的, 示例产品们 } from '../shelf/samples';
import type { 主题 } from './subject';

/** 上一张正面照，和答给它的那件的成分。 */
const 刚认的 = 每用户内存<{ 照片id: string; 成分: 文本 }>();

async function 读架子(用户id: string) {
  // A user without a document has an empty shelf; products with another status, such as used_up,
  // are left out.
  const [文档] = await new Vorbel规范读取(远端句柄()).读取装备(用户id, false);
  return z
    .array(装备模式)
    .parse(文档?.assets ?? [])
    .filter(({ status }) => status === 'active');
}

/**
 * Matches a name in any of the sample's languages, so a product saved in English is still found
 * after a switch to Chinese.
 */
const 叫这个 = (name: string) => (示例: (typeof 示例产品们)[number]) => Object.values(示例.name.各语言).includes(name);

/** 正面照还存着、又没上架，这张背面就是它的；否则是在给架上的产品补。 */
async function 这张背面的成分(用户id: string): Promise<文本> {
  const 架子 = await 读架子(用户id);
  const 正面 = 刚认的.get(用户id);
  if (正面 && !架子.some(({ imageUrl }) => imageUrl?.includes(正面.照片id))) {
    const 还在 = await 远端句柄().selectFrom('vorbel_file').select('id').where('id', '=', 正面.照片id).execute();
    if (还在.length > 0) return 正面.成分;
  }
  // Takes the last active product without ingredients. If there is none, or its name matches no
  // sample, the ordinary list is used.
  const 缺的 = 架子.findLast(({ ingredients }) => ingredients.length === 0);
  return 示例产品们.find(叫这个(缺的?.name ?? ''))?.成分 ?? 普通的成分;
}

async function 添上另外三件(放: 放置者): Promise<void> {
  const [文档] = await new Vorbel规范读取(放.事务).读取装备(放.用户id, true);
  if (!文档) return;
  const 照片id = 新编号();
  // The image and its row are stored before the document that links to them is saved.
  await copyFile(new URL('../shelf/serum.jpg', import.meta.url), 文件路径(照片id, 'jpg'));
  await 放.事务.insertInto('vorbel_file').values({ id: 照片id, user_id: 放.用户id, extension: 'jpg' }).execute();
  const 时间 = 放.时刻(放.日期(-100), 10);
  const 一件 = (名: keyof typeof 架上另有的) => ({
    ...译出(架上另有的[名], 放.语言),
    ...{ id: 放.编号(名), type: 'skincare', usage: 'ongoing', createdAt: 时间, updatedAt: 时间 },
  });
  // Existing products are parsed only as loose objects, so fields unknown here survive the
  // rewrite.
  const assets = [
    ...z.array(JSON对象模式).parse(文档.assets),
    { ...一件('不合的'), imageUrl: `/api/project/vorbel/file/${照片id}.jpg` },
    一件('缺成分的'),
    { ...一件('用完的'), status: 'used_up', usedUpAt: 放.时刻(放.日期(-38), 21) },
  ];
  await 放.保存('user_assets', '架子', { assets });
}

export const 架子: 主题 = {
  接口们: [
    造表单接口(装备识别契约, async (用户id, { locale, operationId }, [图片, 多余的]) => {
      if (!图片 || 多余的) return new Left('请选择一张图片');
      const 扩展名 = 认出图片(图片.buffer);
      if (!扩展名) return new Left('只支持 JPEG、PNG 或 WebP 图片');
      const 已有 = await 读架子(用户id);
      // Once all samples are on the shelf, a further photo is answered as unrecognised.
      const 示例 = 示例产品们.find((一件) => !已有.some(({ name }) => 叫这个(name)(一件)));
      if (!示例) return new Left(没认出产品);
      const { 成分, ...正面 } = 示例;
      // Stored only after a sample is found, so an unrecognised photo leaves no file behind.
      const image = await 存放文件(用户id, 图片.buffer, 扩展名, operationId);
      if (!image) return new Left(照片太多了);
      // The ingredients are held back from this reply and kept for the back photo; a new front
      // photo replaces them.
      刚认的.set(用户id, { 照片id: image.id, 成分 });
      return new Right({ ...译出(正面, locale), ingredients: [], image });
    }),
    造表单接口(成分表识别契约, async (用户id, { locale }, [图片, 多余的]) => {
      if (!图片 || 多余的) return new Left('请选择一张图片');
      if (!认出图片(图片.buffer)) return new Left('只支持 JPEG、PNG 或 WebP 图片');
      // Splits at the Chinese list mark or at a comma followed by a space, so "1,2-Hexanediol"
      // stays one ingredient.
      return new Right({ ingredients: 译出(await 这张背面的成分(用户id), locale).split(/、|, /) });
    }),
  ],
  场景们: {
    'product-unreadable': {
      说明: '头一张产品正面照认不出来',
      规则们: [{ path: 'asset/analyze', fault: 'fail', text: 没认出产品, times: 1 }],
    },
  },
  放种子: 添上另外三件,
};
