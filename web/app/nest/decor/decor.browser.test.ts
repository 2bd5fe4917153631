/*
 * Tests the coin floor and the decoration layer in an empty test room. The coin write is mocked,
 * so the test decides when and how it answers and can look at the floor while an answer is
 * pending. The decoration test compares measured positions with the shared slot table.
 */
import { expect, test, vi } from 'vitest';
import { 创建元素 } from '../../../toolkit/base';
import { 装饰位 } from '../../../toolkit/contracts/decorations';
import { 摆空房间 } from '../panels/test-room';
import { 取宠物状态, 更新宠物状态 } from '../pet/state';
import { 收团币 } from '../pet/writes';
import { 团币层 } from './coins';
import { 布置层 } from './placement';
import { 布置样式 } from './style';

vi.mock('../pet/writes', () => ({ 收团币: vi.fn() }));

test('三枚团币两枚落地；没收成的回到地上，收成了第三枚才落下', async () => {
  const { 舞台层, 全部, 找 } = 摆空房间(布置样式);
  const [说话, 点到房间] = [vi.fn(), vi.fn()];
  舞台层.onclick = 点到房间;
  const 层 = new 团币层({
    取舞台层: () => 舞台层,
    取药丸: () => 创建元素('div'),
    团币出现了() {},
    主角开心跳() {},
    说话,
  });
  更新宠物状态({ 待收团币: ['完美打卡', '来看它', '别的'].map((id) => ({ id, 来源: id, 数量: 1 })) });
  层.显示待收();
  expect(全部('.团币掉落').map(({ ariaLabel }) => ariaLabel)).toEqual(['Pick up coin 1', 'Pick up coin 2']);

  vi.mocked(收团币).mockResolvedValueOnce(false);
  找('.团币掉落').click();
  // The tapped element got pointer-events none for its flight; an empty value means a new element
  // has dropped in its place.
  await expect.poll(() => 找('[data-种类="完美打卡"]')?.style.pointerEvents).toBe('');
  expect(说话).not.toHaveBeenCalled();

  let 回答 = (_收到了: boolean) => {};
  vi.mocked(收团币).mockImplementationOnce((币) => {
    // The coin leaves the state before the write answers, so the next checks show its slot is held
    // in the meantime.
    更新宠物状态({ 待收团币: 取宠物状态().待收团币.filter(({ id }) => id !== 币.id) });
    return new Promise((好) => {
      回答 = 好;
    });
  });
  找('[data-种类="完美打卡"]').click();
  // A second tap mid-collection must not write again; the total of 2 calls below is one failure
  // plus one success.
  找('[data-种类="完美打卡"]').click();
  层.显示待收();
  await expect.poll(() => 全部('.团币掉落').length).toBe(1);
  回答(true);
  await expect.poll(() => 全部('.团币掉落').length).toBe(2);
  expect(收团币).toHaveBeenCalledTimes(2);
  expect(说话).toHaveBeenCalledExactlyOnceWith('One for each day you check off in full');
  expect(点到房间).not.toHaveBeenCalled();
});

test('装饰站在装饰位上，墙上和地毯没有影子；挪走以后原处空出来', () => {
  const { 舞台层, 全部, 找 } = 摆空房间(布置样式);
  const 层 = new 布置层({ 完成() {}, 点位置() {} });
  舞台层.append(层.摆放层, 层.标记层);
  层.渲染摆放({
    rug: 'egg-rug',
    'wall-left': 'wall-clock',
    'floor-left': 'cactus',
    'table-top': '不认识的',
    别处: 'radio',
  });
  const 倍 = 1206 / 舞台层.clientWidth;
  const 画出的 = 全部('.摆放项').map((项) => {
    const { left, width, bottom } = 项.getBoundingClientRect();
    return { id: 项.dataset.位, x: Math.round((left + width / 2) * 倍), y: Math.round(bottom * 倍) };
  });
  expect(装饰位.filter(({ id }) => ['rug', 'wall-left', 'floor-left'].includes(id))).toMatchObject(画出的);
  expect(全部('.摆放影').map((影) => 影.parentElement?.dataset.位)).toEqual(['floor-left']);
  // A precision of -0.3 allows a difference of about 10^0.3 / 2, close to 1px.
  expect(找('.摆放影').offsetHeight).toBeCloseTo(找('.摆放项[data-位="floor-left"]').offsetWidth * 0.18, -0.3);

  层.渲染摆放({ 'floor-right': 'cactus' });
  // One match is the item itself, the other an element flagged as occupied, so the id comes twice
  // and the old places are gone.
  expect(全部('.摆放项, [data-有="true"]').map(({ dataset }) => dataset.位)).toEqual(['floor-right', 'floor-right']);
});
