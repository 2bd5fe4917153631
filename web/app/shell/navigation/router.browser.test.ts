import { afterEach, beforeEach, expect, test } from 'vitest';
import { 关闭交互层, 打开交互层, 结束全部交互层 } from '../layers/interaction-layer';
import { 交互层列表, 获得最上层交互层 } from '../layers/layer-records';
import { 构造页面, type 页面上下文 } from './page-context';
import { 解析地址页面 } from './page-ids';
import { 切换主栏, 安装路由, 打开子任务, 打开页面, 获得当前记录, 获得界面桥, 路由返回 } from './router';
import { 开始步骤流程 } from './step-flow';

let 宿主: HTMLElement;
let 卸下: () => void;
let 上下文: 页面上下文;

const 等待 = (毫秒: number) => new Promise((完成) => setTimeout(完成, 毫秒));
/** 浏览器历史的移动是异步的：等到地址和记录都不再变。 */
async function 安定(): Promise<void> {
  let 上次 = '';
  let 没变 = 0;
  for (let 次数 = 0; 次数 < 100 && 没变 < 6; 次数 += 1) {
    await 等待(15);
    const 现在 = `${location.hash}|${获得当前记录().序号}|${JSON.stringify(history.state)}`;
    没变 = 现在 === 上次 ? 没变 + 1 : 0;
    上次 = 现在;
  }
}

function 建页面(): void {
  const 页面 = 构造页面({
    种类: 'home',
    创建内容(新上下文) {
      上下文 = 新上下文;
      return document.createElement('div');
    },
  });
  宿主.shadowRoot?.append(页面);
  获得界面桥().设置活动宿主(页面);
}

const 开一层 = (允许关闭 = () => true) => {
  const 层 = document.createElement('section');
  打开交互层(宿主.shadowRoot as ShadowRoot, 层, 层, 'sheet', () => 关闭交互层(层, true), 允许关闭);
  return 层;
};
const 层数 = () => 交互层列表.filter(({ 对话框 }) => 对话框.open).length;

beforeEach(() => {
  history.replaceState(null, '', '#home');
  宿主 = document.createElement('div');
  宿主.attachShadow({ mode: 'open' });
  document.body.append(宿主);
  卸下 = 安装路由(宿主.shadowRoot as ShadowRoot, 建页面);
  建页面();
});

afterEach(async () => {
  结束全部交互层();
  卸下();
  宿主.remove();
  await 等待(20);
});

const 动作们 = {
  后退: () => history.back(),
  前进: () => history.forward(),
  应用返回: 路由返回,
  开计划: () => 打开页面('protocol'),
  开聊天: () => 打开页面('chat'),
  去饮食: () => 切换主栏('diet'),
  开层: () => void 开一层(),
  输入地址: () => {
    location.hash = '#gear';
  },
};
type 动作 = keyof typeof 动作们;

test.each<[动作[], string, number]>([
  [['开计划', '后退'], 'home', 0],
  [['开计划', '后退', '前进'], 'protocol', 0],
  [['开计划', '应用返回'], 'home', 0],
  [['开计划', '开聊天', '后退', '后退'], 'home', 0],
  [['开计划', '开层', '后退'], 'protocol', 0],
  [['开计划', '开层', '后退', '前进'], 'protocol', 0],
  [['开计划', '开层', '开层', '后退'], 'protocol', 1],
  [['开计划', '开层', '开层', '后退', '后退', '后退'], 'home', 0],
  [['开计划', '后退', '开聊天', '前进'], 'chat', 0],
  [['开计划', '去饮食'], 'diet', 0],
  [['开计划', '去饮食', '后退'], 'home', 0],
  [['去饮食', '应用返回'], 'home', 0],
  [['开计划', '开层', '去饮食'], 'diet', 0],
  [['输入地址'], 'gear', 0],
  [['输入地址', '后退'], 'home', 0],
  [['开计划', '输入地址', '后退', '后退'], 'home', 0],
  [['开计划', '后退', '输入地址', '前进'], 'gear', 0],
])('%j → %s，开着 %i 层', async (步骤们, 页面, 层) => {
  for (const 步骤 of 步骤们) {
    动作们[步骤]();
    await 安定();
  }
  expect([获得当前记录().页面, 解析地址页面(location.hash), 层数()]).toEqual([页面, 页面, 层]);
});

test('随意走动之后，总在一条有效的记录上，而且还能动', async () => {
  let 种子 = 7;
  const 随机 = (上限: number) => {
    种子 = (种子 * 48271) % 2147483647;
    return 种子 % 上限;
  };
  const 名称们 = Object.keys(动作们) as 动作[];
  const 走过: string[] = [];
  for (let 步 = 0; 步 < 150; 步 += 1) {
    const 名称 = 名称们[随机(名称们.length)] as 动作;
    const 在退 = 名称 === '后退' || 名称 === '应用返回';
    // 从最前面再退就离开了测试页面，所以退之前先停稳。
    if (在退) await 安定();
    if (在退 && 获得当前记录().序号 === 0) continue;
    走过.push(名称);
    动作们[名称]();
    if (在退 || 随机(4) > 0) await 安定();
  }
  await 安定();
  await 安定();
  expect(解析地址页面(location.hash), 走过.slice(-12).join(' ')).toBe(获得当前记录().页面);
  expect(history.state?.index).toBe(获得当前记录().序号);
  打开页面('journey');
  await 安定();
  expect(获得当前记录().页面).toBe('journey');
}, 60_000);

test('重新载入后，仍按原来的先后退回去', async () => {
  打开页面('protocol');
  打开页面('chat');
  await 安定();
  卸下();
  卸下 = 安装路由(宿主.shadowRoot as ShadowRoot, 建页面);
  建页面();
  const 走过: string[] = [];
  for (const 退 of [路由返回, () => history.back()]) {
    退();
    await 安定();
    走过.push(获得当前记录().页面);
  }
  expect(走过).toEqual(['protocol', 'home']);
});

test('拒绝离开的页面留在原处，询问期间再按返回不会越过问题', async () => {
  打开页面('protocol');
  let 回答: (允许: boolean) => void = () => undefined;
  let 问过 = 0;
  上下文.离开许可(() => {
    问过 += 1;
    return new Promise((完成) => {
      回答 = 完成;
    });
  });
  history.back();
  await 安定();
  history.back();
  await 安定();
  expect([问过, 获得当前记录().页面]).toEqual([1, 'protocol']);
  回答(false);
  await 安定();
  expect([获得当前记录().页面, location.hash]).toEqual(['protocol', '#protocol']);
  history.back();
  await 安定();
  回答(true);
  await 安定();
  expect(获得当前记录().页面).toBe('home');
});

test('不许关的层拦住返回', async () => {
  let 可关 = false;
  开一层(() => 可关);
  await 安定();
  history.back();
  await 安定();
  expect(层数()).toBe(1);
  可关 = true;
  history.back();
  await 安定();
  expect(层数()).toBe(0);
});

test('流程一步步退回，退出首步时整个流程结束', async () => {
  const 恢复们: string[] = [];
  let 退出次数 = 0;
  const 容器 = 开一层();
  await 安定();
  const 流程 = 开始步骤流程({
    容器,
    初始步骤: '一',
    恢复步骤: (步骤) => 恢复们.push(步骤),
    退出: () => {
      退出次数 += 1;
      关闭交互层(容器, true);
    },
  });
  流程.前进('二');
  流程.替换步骤('二乙');
  流程.前进('三');
  await 安定();
  history.back();
  await 安定();
  history.back();
  await 安定();
  expect([恢复们, 流程.返回会被拦住(), 退出次数]).toEqual([['二乙', '一'], true, 0]);
  history.back();
  await 安定();
  expect([退出次数, 层数(), 获得当前记录().流程, 获得最上层交互层()]).toEqual([1, 0, null, undefined]);
});

test('从流程里打开的子任务把结果交回流程', async () => {
  const 结果们: unknown[] = [];
  const 恢复们: string[] = [];
  const 容器 = 开一层();
  await 安定();
  开始步骤流程({ 容器, 初始步骤: '选装备', 恢复步骤: (步骤) => 恢复们.push(步骤), 退出: () => 关闭交互层(容器, true) });
  await 安定();
  打开子任务('gear', (结果) => 结果们.push(结果));
  await 安定();
  expect([获得当前记录().页面, 层数()]).toEqual(['gear', 0]);
  const { 交回子任务 } = await import('./router');
  expect(交回子任务('gear', '完成')).toBe(true);
  await 安定();
  expect([获得当前记录().流程?.步骤, 结果们, 恢复们, 层数()]).toEqual(['选装备', ['完成'], [], 1]);
  打开子任务('gear', (结果) => 结果们.push(结果));
  await 安定();
  history.back();
  await 安定();
  expect([结果们, 恢复们, 层数()]).toEqual([['完成', undefined], ['选装备'], 1]);
});

test('历史还在移动时打开的层，马上关也关得掉', async () => {
  const 第一层 = 开一层();
  await 安定();
  关闭交互层(第一层, true);
  const 第二层 = 开一层();
  关闭交互层(第二层, true);
  await 安定();
  expect([层数(), 第二层.isConnected, 获得当前记录().页面]).toEqual([0, false, 'home']);
});
