/*
 * Two journeys over the shelf: an English one through a failed recognition, retakes and
 * cancelling, and a Chinese one that marks, uses up, edits and deletes products opened from the
 * plan. The second builds on its own earlier steps, so their order matters: versions keep counting
 * up, and the plan is checked at the end for what all the changes left behind.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { 协议文档 } from '../../web/toolkit/contracts/plan-document.ts';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 卡, 打开, 照片, 给一张, 读架子 } from './steps.ts';

const 旅程 = 准备旅程();

/**
 * `fish-oil` becomes `d4-fish-oil`, so these rows belong to the `d4` part of the plan.
 */
const 任务 = (页: Page, 名: string) => 页.locator(`[data-task-id="d4-${名}"]`);

test('英文：没认出来有去路；重拍再取消，不留照片', async () => {
  const { 页, 文件数 } = await 打开(旅程, '/#gear', true);
  // `times: 1` spends the fault on the first analysis, leaving the retaken photos to succeed.
  await 旅程.站点.控制('rules', {
    ...{ path: 'asset/analyze', fault: 'fail', times: 1 },
    ...{ text: '没有识别出有效的产品名称和品牌', detail: 'No product in sight.' },
  });
  await 按(页, 'Snap a product');
  await 给一张(页);
  await 按(页, 'Agree and continue');
  await 给一张(页);
  await 按(页.getByRole('dialog', { name: 'Could not recognize this one' }), 'Retake');
  await 给一张(页);
  await 按(页, /^Retake.*front/i);
  await 给一张(页);
  await 按钮(页, 'Save product').waitFor();
  await expect.poll(文件数).toBe(2);
  await 页.goBack();
  // Going back without saving drops the count from 2 to 1.
  await expect.poll(文件数).toBe(1);

  await 按(页, 'Fix');
  // The wait for the file chooser must start before the click that opens it, or the event could be
  // missed.
  const [选择] = await Promise.all([页.waitForEvent('filechooser'), 按(页, 'Snap the list')]);
  await 选择.setFiles(照片);
  await 说了(页, /^Water · Glycerin/);
});

test('从计划点到那张卡；慢网上连勾两件，禁用的先问；用完、撤销、编辑、删除，计划都跟着', async () => {
  const { 页, 令牌, 架上的 } = await 打开(旅程, '/#protocol');
  await 任务(页, 'fish-oil').locator('.protocol-chip').click();
  await 页.locator('[data-protocol-target]', { hasText: '鱼油' }).waitFor();
  // Delays eight database calls by 200 ms, so the second product is marked while the first may
  // still be saving.
  await 旅程.站点.控制('rules', { path: 'database', fault: 'delay', delay: 200, times: 8 });
  await 按(页, '标记今天已使用 鱼油');
  await 按(页, '标记今天已使用 维生素 D3');
  await 按钮(页, '撤销今天已使用 鱼油').waitFor();
  await 按钮(页, '撤销今天已使用 维生素 D3').waitFor();

  await 按(页, '护肤品');
  await 按(页, '标记今天已使用 2% 水杨酸凝胶');
  await 说了(页, /今天的计划建议禁用/);
  await 按(页, '取消');
  // The first question must be gone before the product is marked again, so that the later 确定
  // answers the new one.
  await 页.getByText(/今天的计划建议禁用/).waitFor({ state: 'detached' });
  expect(await 架上的('2% 水杨酸凝胶')).toMatchObject({ usedToday: false, version: 1 });
  await 按(页, '标记今天已使用 2% 水杨酸凝胶');
  await 按(页, '确定');
  await 说了(页, /^已记录为今日风险/);

  const 管理 = async (项: string) => {
    await 按(页, '管理');
    await 页.getByRole('menuitem', { name: 项 }).click();
  };
  await 按(页, '查看护肤品 神经酰胺保湿霜');
  await 管理('这瓶用完了');
  await 按(页, '撤销');
  // Using up and undoing are two changes, and the undo raises the version again instead of
  // restoring the old one. Editing and deleting then take it from 3 to 5.
  await expect.poll(() => 架上的('神经酰胺保湿霜')).toMatchObject({ status: 'active', version: 3 });
  const 面霜 = await 架上的('神经酰胺保湿霜');
  await 按(页, '查看护肤品 神经酰胺保湿霜');
  // 面板的代码这时才下载：连点也只开一个。
  await 按钮(页, '编辑护肤品 神经酰胺保湿霜').dblclick();
  await 页.getByLabel('名称').fill('晚霜');
  await 按(页, '保存');
  await 管理('删除装备');
  await 按(页, '删除');
  await 卡(页, '氨基酸洁面乳').waitFor();
  // 改过的名字不再留着。
  const 删了的 = (await 读架子(旅程.站点, 令牌)).find(({ id }) => id === 面霜?.id);
  // Looked up by id, because the deleted record no longer holds the name.
  expect(删了的).toMatchObject({ status: 'deleted', version: 5 });
  expect(JSON.stringify(删了的)).not.toContain('晚霜');
  const 查询 = { operation: 'get', collection: 'user_protocols', orderBy: { field: 'generatedAt', direction: 'desc' } };
  const [协议] = (await 旅程.站点.请求<{ data: 协议文档[] }>('database', 查询, 令牌)).data.data;
  const 标了的 = 协议?.weeklyProtocol?.days.flat().filter(({ assetDataChanged }) => assetDataChanged);
  // The set folds repeated days into one id: the plan has flagged the deleted cream and no other
  // product.
  expect([...new Set(标了的?.map(({ linkedAssetId }) => linkedAssetId))]).toEqual([面霜?.id]);

  await 按(页, '返回');
  await 任务(页, 'pm-cream').locator('.chip-gone').waitFor();
  // The marks made before the deletion must still show in the plan.
  for (const 名 of ['fish-oil', 'vitamin-d', 'am-cleanse'])
    await 任务(页, 名).locator('[aria-pressed="true"]').waitFor();
});
