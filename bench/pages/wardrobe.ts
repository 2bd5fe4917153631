/*
 * Compares the script time per frame of the mascot in a costume with that of the plain one. Both
 * runs use the same scene and differ only in 造型id, and the first page is closed before the second
 * opens.
 */
import { 在小窝 } from '../../tests/nest/screens.ts';
import { 布置状态 } from '../../tests/screens/state.ts';
import { 穿上 } from '../../tests/wardrobe/screens.ts';
import type { 页面测量 } from '../measure.ts';
import { 每帧脚本 } from './nest.ts';

const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 站 = await 站点();
  const 量 = async (造型id: string) => {
    const 状态 = 在小窝('.舞台画布', undefined, { 种子: 'all-figures', 准备: 穿上(造型id) });
    const { 页, 走到 } = await 布置状态(浏览器, 站, 状态, undefined, { 少动: false });
    // For 'original' the second entry is false, which Promise.all takes as already done.
    await Promise.all([走到(), 造型id !== 'original' && 页.waitForResponse('**/*-cut.glb')]);
    const 毫秒 = await 每帧脚本(页, 多少);
    await 页.context().close();
    return 毫秒;
  };
  const 光着 = await 量('original');
  // 两只手都拿着东西，最费。
  const 穿着 = await 量('costume/identity-1/scholar');
  return [
    {
      名称: `script a frame: dressed mascot (${穿着.toFixed(2)} ms) / plain`,
      数值: 穿着 / 光着,
      单位: 'times',
      上限: 1.5,
    },
  ];
};

export default 测量;
