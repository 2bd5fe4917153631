/*
 * Runs the cabinet figures through their behaviours without a renderer, on the real layouts, and
 * checks the rules of movement. 搭台 gives a test its own scene, spots and clock; 上台 adds a figure
 * and 过 steps time. Layout and long-run checks repeat for every series, while the rest use a fixed
 * series to test camera solving, jump shape, freed spots and the roof walk.
 */
import { Box3, Group, PlaneGeometry, Scene, Texture, Vector3 } from 'three';
import { describe, expect, it } from 'vitest';
import { 全部系列 } from '../../../../toolkit/contracts/collectibles';
import { 种子随机 } from '../../scene/math';
import { 创建演员, type 展柜演员, 演员身高, 移除演员, type 站位, type 行为 } from './actor';
import { 初始绒豆行为, 收集绒豆行为 } from './behaviours';
import { 展柜取景 } from './camera';
import { 柜顶视窗, 橱窗 } from './frame';
import { 取展柜布局 } from './layouts';
import { 跳到落脚点 } from './moves';
import { 找入场点, 能去落脚点, type 行为环境 } from './places';

const 一步 = 1 / 60;
const 系列ids = 全部系列.map(({ id }) => id);
const [包围宽, 包围高] = [1.05, 1];
const 包围盒 = new Box3(new Vector3(-包围宽 / 2, 0, -0.4), new Vector3(包围宽 / 2, 包围高, 0.4));

function 搭台(系列id: string) {
  const 配置 = 取展柜布局(系列id);
  const 落脚点表 = new 展柜取景().求解落脚点<展柜演员>(配置);
  const 道具 = {
    场景: new Scene(),
    接触阴影纹理: new Texture(),
    接触阴影几何: new PlaneGeometry(),
    Z纹理: new Texture(),
  };
  // The fixed seed makes the random choices repeat, so a failure can be reproduced.
  const 环境: 行为环境 = { 随机: 种子随机(7), 时钟: { 间隔: 一步, 时间: 0 }, 舞台: { 配置, 落脚点表 }, 允许进柜: true };
  const 演员们: 展柜演员[] = [];
  const 点 = (id: string) => 落脚点表.get(id) as 站位;
  const 上台 = (id: string, 起始落脚点: 站位, 放大 = 1, 大个子 = false) => {
    const 种类 = id === 'initial' ? '初始' : '收集';
    const 长相 = { 朝向修正: 0, 内层: new Group(), 包围盒, 眼睛: [], 随机相位: 0 };
    const 演员 = 创建演员(道具, { id, 种类, 放大, 大个子, 起始落脚点, ...长相 });
    演员.行为 = (种类 === '初始' ? 初始绒豆行为 : 收集绒豆行为)(环境, 演员, 0);
    演员们.push(演员);
    return 演员;
  };
  const 过 = (秒: number, 每步?: () => void) => {
    for (let 步 = 0; 步 < 秒 / 一步; 步 += 1) {
      // The clock moves first and 每步 runs after all figures have stepped, so checks see a finished
      // frame.
      环境.时钟.时间 += 一步;
      for (const 演员 of 演员们) 演员.行为?.next();
      每步?.();
    }
  };
  return { 配置, 落脚点表, 道具, 环境, 演员们, 点, 上台, 过 };
}

describe.each(系列ids)('%s', (系列id) => {
  it('落脚点都在橱窗里、连成一片，名单里的都存在', () => {
    const { 配置, 落脚点表, 点 } = 搭台(系列id);
    const 柜里 = [...落脚点表.values()].filter(({ 类型 }) => 类型 !== 'roof');
    const 出界 = 柜里.filter(({ x, y }) => x < 橱窗.x + 55 || x > 橱窗.x + 橱窗.宽 - 55 || y > 橱窗.y + 橱窗.高 - 10);
    expect(出界.map(({ id }) => id)).toEqual([]);
    const 走得到 = new Set([点('floor3')]);
    // Iterating a Set also visits entries added during the loop, so this floods outward from
    // floor3 until no new neighbour appears.
    for (const 处 of 走得到) for (const 邻居 of 处.邻居) 走得到.add(邻居);
    expect(走得到.size).toBe(柜里.length);
    const 提到的 = [
      ...配置.睡觉点,
      ...配置.大个子可去落脚点,
      ...配置.绒豆模型配置表.map((项) => 项.起始落脚点),
      'roof2',
    ];
    expect(提到的.filter((id) => !落脚点表.has(id))).toEqual([]);
  });

  it('满柜过十分钟：没有谁挤到一起，每一只都走动过，最后还进得来一只', () => {
    const { 配置, 落脚点表, 环境, 演员们, 点, 上台, 过 } = 搭台(系列id);
    const 白的 = 上台('initial', 点('roof2'));
    // Each figure is placed before the next entry is looked up, so the spot it holds already shows
    // in 落脚点表.
    for (const { id, 放大, 大个子 = false, 起始落脚点 } of 配置.绒豆模型配置表)
      上台(id, 找入场点(环境.舞台, { 放大, 大个子, 包围宽, 包围高 }, 点(起始落脚点)) as 站位, 放大, 大个子);
    const 毛病 = new Set<string>();
    const 去过 = new Map(演员们.map((演员) => [演员, new Set<string>()]));
    const 睡过 = new Set<string>();
    过(600, () => {
      // 占用 also holds figures still on their way, so two heading for one spot are caught too.
      const 占着 = [...落脚点表.values()].flatMap((处) => [...处.占用].map((谁) => ({ 处, 谁 })));
      for (const 甲 of 占着) {
        if (甲.处.占用.size > 1) 毛病.add(`${甲.处.id} 上有两只`);
        if (!甲.谁.大个子) continue;
        if (!配置.大个子可去落脚点.has(甲.处.id)) 毛病.add(`大个子去了 ${甲.处.id}`);
        // Distances are in frame units and run between spots, not bodies; a big figure needs 150
        // around it.
        for (const 乙 of 占着)
          if (乙.谁 !== 甲.谁 && Math.hypot(甲.处.x - 乙.处.x, 甲.处.y - 乙.处.y) < 150)
            毛病.add(`${乙.处.id} 挨着大个子`);
      }
      for (const 演员 of 演员们) {
        去过.get(演员)?.add(演员.节点.id);
        if (演员.睡觉中 && 演员 !== 白的) 睡过.add(演员.节点.id);
        // An interruptible figure has to stand exactly at its spot's height, or stopping it would
        // leave it in mid-air.
        if (演员.可打断 && 演员.位置.y !== 演员.节点.H) 毛病.add(`${演员.id} 悬着`);
      }
    });
    expect([...毛病]).toEqual([]);
    expect(演员们.filter((演员) => (去过.get(演员)?.size ?? 0) < 3).map(({ id }) => id)).toEqual([]);
    expect(睡过.size).toBeGreaterThan(0);
    expect([...睡过].filter((id) => !配置.睡觉点.has(id))).toEqual([]);
    expect([...(去过.get(白的) ?? [])].some((id) => !id.startsWith('roof'))).toBe(true);
    expect(
      找入场点(环境.舞台, { 放大: 1.35, 大个子: 配置.绒豆模型配置表.length > 6, 包围宽, 包围高 }, 点('floor3')),
    ).toBeDefined();
  });
});

it('从画面上的位置求回去，正好落在台面上，换了视窗也一样', () => {
  const 取景 = new 展柜取景();
  for (const 换 of [false, true]) {
    if (换) 取景.设置视窗(柜顶视窗.x, 柜顶视窗.y, 柜顶视窗.宽, 柜顶视窗.高);
    const 表 = 取景.求解落脚点(取展柜布局('skincare-1'));
    expect(表.get('jar1')).toMatchObject({
      X: expect.closeTo(0.991, 4),
      H: expect.closeTo(0.854, 4),
      Z: expect.closeTo(-0.9, 4),
    });
    // Roof spots take floor3's depth, so a figure there gets the same scale.
    expect(表.get('roof2')?.深度).toBeCloseTo(表.get('floor3')?.深度 ?? 0, 6);
  }
  const 坏的 = { ...取展柜布局('skincare-1'), 落脚点连接: [['floor1', 'attic']] as const };
  expect(() => 取景.求解落脚点(坏的)).toThrow('落脚点连接无效: floor1 - attic');
});

/** 每一段离开台面的时间和最高处。 */
function 记下腾空(演员: 展柜演员, 动作: 行为) {
  const 各段: { 秒: number; 高: number }[] = [];
  let 在空中 = false;
  // Each yield counts as one 1/60 s step; a new segment opens when the height first rises above
  // 1e-6 body heights.
  for (const _ of 动作) {
    const 高 = (演员.位置.y - 演员.台面高) / 演员身高(演员);
    if (高 > 1e-6 && !在空中) 各段.push({ 秒: 0, 高: 0 });
    在空中 = 高 > 1e-6;
    const 这段 = 各段.at(-1);
    if (在空中 && 这段) Object.assign(这段, { 秒: 这段.秒 + 一步, 高: Math.max(这段.高, 高) });
  }
  return 各段;
}

it('落到蹦床上再弹两下；从柜顶跳下来飞得更久', () => {
  const { 环境, 点, 上台 } = 搭台('skincare-1');
  const 演员 = 上台('initial', 点('roof2'));
  // The first flight is the leap from the roof; the rest are bounces, expected near 0.75 and then
  // 0.38 body heights.
  const [下来, ...弹的] = 记下腾空(演员, 跳到落脚点(环境, 演员, 点('trampoline1')));
  expect(下来?.秒).toBeCloseTo(0.95, 1);
  expect(弹的.map(({ 高 }) => 高)).toEqual([expect.closeTo(0.75, 1), expect.closeTo(0.38, 1)]);
});

it('跳到一半被拿走，它要去的地方也空出来', () => {
  const { 环境, 道具, 点, 上台 } = 搭台('skincare-1');
  const [走的, 留的] = [上台('a', 点('floor1')), 上台('b', 点('floor3'))];
  // One step is enough to claim floor2, before the figure arrives.
  跳到落脚点(环境, 走的, 点('floor2')).next();
  expect(能去落脚点(环境, 留的, 点('floor2'))).toBe(false);
  移除演员(道具, 走的);
  expect(能去落脚点(环境, 留的, 点('floor2'))).toBe(true);
});

it('拖着行李时只在柜顶上走，不跳、不睡、不进柜', () => {
  const { 点, 上台, 过 } = 搭台('dessert-1');
  const 白的 = 上台('initial', 点('roof2'));
  白的.拖行李 = true;
  const 见过 = new Set<string>();
  // Sleeping or rising more than 0.02 adds a marker the expected list lacks, so one bad step in
  // 300 s fails the test.
  过(300, () => 见过.add(白的.睡觉中 || 白的.位置.y - 白的.台面高 > 0.02 ? '不安分' : 白的.节点.id));
  expect([...见过].sort()).toEqual(['roof1', 'roof2', 'roof3']);
});
