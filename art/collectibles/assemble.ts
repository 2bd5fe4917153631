/*
 * Builds the finished collectible models from an outfit id. The outfit tables are merged, the
 * chosen entry is joined with its catalogue settings, and its lumps go through 开坯 and 修坯 before
 * 写模型 turns them into bytes. Hands are placed by measuring how far body and clothes bulge, so
 * clothing has to be known before hands and props. An outfit in the catalogue gives two models,
 * one with the body and one without; others give just the doll.
 */
import { 全部绒豆模型配置, 通常口高 } from '../../web/toolkit/contracts/collectibles';
import { 绒豆, 身体 } from '../clay/figures';
import { 丸, 排, 摆, type 点 } from '../clay/lumps';
import type { 泥块 } from '../clay/model';
import { 并, type 形 } from '../clay/shapes';
import { 甜品 } from './dessert';
import { 花草 } from './flower';
import { 纪念 } from './identity';
import { 修坯, 写模型, 开坯, type 部件 } from './model';
import type { 行头表 } from './parts';
import { 成分 } from './skincare';
import { 天气 } from './weather';

/**
 * The tables share one set of ids; on a duplicate, the table spread later replaces the earlier
 * one.
 */
const 全部行头: 行头表 = { ...成分, ...甜品, ...天气, ...花草, ...纪念 };
const 玩偶面数 = 23_000;
const 装扮面数 = 14_000;
/** 东西握在手心偏前的地方；活的绒豆，手也比它的位置点靠前。 */
const 握处z = 0.075;
const 手前移 = 0.045;

function 取行头(id: string) {
  const 行头 = 全部行头[id]?.();
  if (!行头) throw new Error(`没有这只玩偶：${id}`);
  // 衣 falls back to an empty list when the outfit has none. 配置 is undefined for dolls missing from
  // the catalogue, and later steps branch on that.
  return { 衣: [], ...行头, 配置: 全部绒豆模型配置.find(({ 绒豆id }) => 绒豆id === id) };
}

const 连身体 = (衣: 泥块[]) => 并(身体, ...衣.map(({ 形 }) => 形));

/** 从外面朝中轴走，碰到表面时的半径；角从正面量起，前后按身体的比例压扁。 */
function 外半径(形: 形, 角: number, y: number): number {
  let 半径 = 0.9;
  // Steps inward by 0.002 from 0.9, so the outermost surface is found first. z is squashed by 0.8,
  // and code that turns the radius back into a position must use the same factor.
  while (半径 > 0 && 形(半径 * Math.sin(角), y, 0.8 * 半径 * Math.cos(角)) > 0) 半径 -= 0.002;
  return 半径;
}

/** 手会去的那几个方向上，衣服最鼓到哪里；没有衣服就不用让。 */
export function 量外壁(id: string): number[] | undefined {
  const { 衣 } = 取行头(id);
  if (衣.length === 0) return undefined;
  const 形 = 连身体(衣);
  return 排(9, (序) => {
    // Nine heights from just above the floor up to 通常口高. Each keeps the largest radius among six
    // directions, three per side.
    const y = Math.max(0.01, (通常口高 * 序) / 8);
    return Number(Math.max(...[-1.1, -0.9, -0.6, 0.6, 0.9, 1.1].map((角) => 外半径(形, 角, y))).toFixed(3));
  });
}

/** 同一身行头出两个模型：带身体的玩偶，和（目录里能穿的才有）不带身体的装扮。 */
export async function 捏玩偶(id: string): Promise<{ 玩偶: Uint8Array; 装扮?: Uint8Array }> {
  const { 衣, 衣名 = 'dress', 饰, 神情, 配置, ...行头 } = 取行头(id);
  const 色 = 配置?.身体色 ?? 行头.色 ?? '#f8eee6';
  const 手色 = 配置?.手颜色 ?? 色;
  // Relies on the body being the first lump in the list; the facial features follow it.
  const [身坯, ...五官] = 绒豆(色, 神情).map(开坯);
  if (!身坯) throw new Error('没有身体');
  const [衣坯, 饰坯] = [衣.map(开坯), 饰.map(开坯)];
  const 穿好 = [身坯, ...衣坯, ...饰坯];
  const 穿戴: 部件[] = [
    { 名: 衣名, 几何们: 衣坯.map((坯) => 修坯(坯, 穿好)) },
    { 名: 'trim', 几何们: 饰坯.map((坯) => 修坯(坯, 穿好)) },
  ];

  const 两手 = (['左', '右'] as const).map((手) => {
    const 东西 = 行头[手];
    const [名, 拿法] = Object.entries(配置?.手持道具 ?? {}).find(([, 拿法]) => 拿法.手 === 手) ?? [];
    // For catalogue dolls, a prop must exist both in the outfit and in the catalogue for the same
    // hand, or in neither. A mismatch stops the build.
    if (配置 && Boolean(东西) !== Boolean(名)) throw new Error(`${id} ${手}手拿的东西和目录对不上`);
    const 向 = 手 === '左' ? -1 : 1;
    const [角, y] = [向 * (东西 ? 1.02 : 0.92), 东西 ? 0.26 : 0.22];
    // Clothes count as part of the body here, so a thick dress pushes the hand outward; 0.015 adds
    // a little clearance.
    const 半径 = 外半径(连身体(衣), 角, y) + 0.015;
    const 处: 点 = [半径 * Math.sin(角), y, 0.8 * 半径 * Math.cos(角)];
    // Props are built around the hand's own origin. That version goes into 装扮, while the clones
    // below are tilted and moved to the doll's hand.
    const 坯们 = 摆(东西 ?? [], 0, 0, 握处z).map(开坯);
    const 几何们 = 坯们.map((坯) => 修坯(坯, 坯们));
    // The sign mirrors the tilt, so props lean away from the body on both sides; 16° applies when
    // the catalogue gives none.
    const 倾 = (-向 * (拿法?.外歪度 ?? 16) * Math.PI) / 180;
    return {
      手坯: 开坯(丸(手色, 0.078, 处[0], y, 处[2] + 手前移)),
      道具: { 名: 名 ?? '', 几何们 },
      拿着: 几何们.map((几何) =>
        几何
          .clone()
          .rotateZ(倾)
          .translate(...处),
      ),
    };
  });
  const 全身 = [...穿好, ...两手.map(({ 手坯 }) => 手坯)];
  // Picks features by 名, and each is finished with an empty list, so the body and clothes are not
  // passed along.
  const 脸上 = (...名们: string[]) => 五官.filter(({ 块 }) => 名们.includes(块.名 ?? '')).map((坯) => 修坯(坯, []));

  const 玩偶 = await 写模型(
    [
      { 名: 'body', 几何们: [修坯(身坯, 全身)] },
      { 名: 'hand', 色: 手色, 几何们: 两手.map(({ 手坯 }) => 修坯(手坯, 全身)) },
      { 名: 'eye', 色: 五官[0]?.块.色 ?? 色, 细: true, 几何们: 脸上('eye') },
      { 名: 'face', 细: true, 几何们: 脸上('shine', 'mouth') },
      {
        名: 'wear',
        几何们: [...穿戴.flatMap(({ 几何们 }) => 几何们), ...两手.flatMap(({ 拿着 }) => 拿着)],
      },
    ],
    玩偶面数,
  );
  // 装扮 is made of clothes, trim and the untransformed props, with no body, hands or face.
  return 配置 ? { 玩偶, 装扮: await 写模型([...穿戴, ...两手.map(({ 道具 }) => 道具)], 装扮面数) } : { 玩偶 };
}
