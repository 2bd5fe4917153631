import * as z from 'zod';
import { Vorbel跨域头 } from '../../../../../service/app/cross-origin';
import { 接口 } from '../../../../../service/framework/interface';
import { 接口逻辑 } from '../../../../../service/framework/logic';
import { JSON参数解析插件 } from '../../../../../service/framework/plugins';
import { Right } from '../../../../../service/framework/result';
import { 常用接口返回器 } from '../../../../../service/framework/returner';
import { version } from '../../../../../web/toolkit/contracts/identity';

const 渠道模式 = z.object({ version: z.string(), downloadUrl: z.string().nullable(), forceUpdate: z.boolean() });

/** 开发时装着的就是最新的；要看更新的样子，用控制页换掉这条回答。 */
const 最新 = { version, downloadUrl: null, forceUpdate: false };

const 读取更新 = 接口逻辑.构造([new JSON参数解析插件(z.object({}))], async () => {
  return new Right({ android: { ...最新, storeName: '应用商店' }, ios: 最新, harmony: 最新, electron: 最新 });
});

export default new 接口(
  '/api/project/vorbel/app-update/get',
  'post',
  读取更新,
  new 常用接口返回器(
    z.never(),
    z.object({
      android: 渠道模式.extend({ storeName: z.string() }),
      ios: 渠道模式,
      harmony: 渠道模式,
      electron: 渠道模式,
    }),
    Vorbel跨域头,
  ),
);
