/*
 * Shows what a request can go through: sign-in, pushed progress, a lost connection and a table of
 * failures. Without a remote service only the failure table appears, with its local list.
 * Otherwise the cards share helpers that set a temporary rule or close the port, and the page
 * shows how the request layer copes. Progress and outage each keep their state inside one run, so
 * pressing again starts afresh.
 */
import { 创建元素, type 样式, 组件基类 } from '../../../toolkit/base';
import { 主要按钮, 普通按钮 } from '../../../toolkit/buttons';
import { 示例进度契约 } from '../../../toolkit/contracts/api/demo';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 安装离线提示 } from '../../../toolkit/request/offline-bar';
import { 双语 } from '../../../toolkit/texts/pair';
import { 慢一点 } from '../base-section';
import { 创建横排, 创建竖排, 创建等宽网格, 创建说明卡 } from '../layout';
import { 创建失败表, 本地的失败们, 远程的失败们 } from './failure-table';
import { 创建登录与照片 } from './own-picture';
import { 关上端口, 捣乱期间, 跟随进度, 连得上服务 } from './requests';

const 断网秒数 = 3;
const 试探间隔 = 500;
const 最多试探 = 60;

const 经过样式: 样式 = { minHeight: '1.6em', color: 'var(--次要文字颜色)', fontVariantNumeric: 'tabular-nums' };
const 轨道样式: 样式 = { height: '8px', overflow: 'hidden', borderRadius: '4px', background: 'var(--边框颜色)' };
const 进度样式: 样式 = { width: '0', height: '100%', background: 'var(--主色调)', transition: 'width var(--动画-快)' };

/** 一个请求会遇到的事：登录、要令牌的图片、推送、断网，和每一种失败。捣乱的是开发用的替身。 */
export class 请求之路演示 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-request-road-demo', 请求之路演示);
  }

  protected override 当加载时(): void {
    const 在本地 = !有远端服务;
    const 失败卡 = 创建说明卡(
      双语('每一种失败', 'Every kind of failure'),
      双语(
        '吐司是用户看到的，按钮下面是调用方接到的。接连失败会合并成一条。',
        'The toast is what people see; under the button is what the caller gets. Failures in a row merge into one.',
      ),
      创建失败表(在本地 ? 本地的失败们 : 远程的失败们),
    );
    if (在本地) {
      this.shadow.append(失败卡);
      return;
    }
    // The offline notice is installed for the page, so its removal is tied to this element's
    // cleanup.
    this.注册清理(安装离线提示(双语('没有网络', 'You are offline')));
    const 卡片们 = [
      创建说明卡(
        双语('登录与照片', 'Sign-in and a picture'),
        双语('不发短信，验证码会自己填好。', 'No message is sent; the code fills itself in.'),
        创建登录与照片(),
      ),
      创建说明卡(
        双语('推送的进度', 'Pushed progress'),
        双语(
          '迟到的推送不算数；连不上推送，回答照样到。',
          'Late pushes do not count; without any, the answer still comes.',
        ),
        创建进度(),
      ),
      创建说明卡(
        双语('断网与恢复', 'Offline and back'),
        双语(`服务的端口真的关上 ${断网秒数} 秒。`, `The service really closes its port for ${断网秒数} seconds.`),
        创建断网(this.渲染信号),
      ),
    ];
    const 网格 = 创建等宽网格('300px', 卡片们);
    // Overrides the grid's start alignment, so cards in one row share the height of the tallest.
    网格.style.alignItems = 'stretch';
    this.shadow.append(创建竖排([网格, 失败卡], 'var(--间距-4)'));
  }
}

function 创建进度(): HTMLElement {
  const 条 = 创建元素('div', { style: 进度样式 });
  const 轨道 = 创建元素('div', {
    role: 'progressbar',
    'aria-label': 双语('进度', 'Progress'),
    style: 轨道样式,
    children: 条,
  });
  const 经过 = 创建元素('output', { style: 经过样式, 'aria-label': 双语('到达的先后', 'Order of arrival') });
  const 走到 = (比例: number) => {
    // 比例 runs from 0 to 1; the bar and aria-valuenow both get it as 0 to 100.
    条.style.width = `${比例 * 100}%`;
    轨道.setAttribute('aria-valuenow', String(比例 * 100));
  };
  const 跟随 = async () => {
    // Keeps the real order of arrival, while 最新 keeps the highest step. With a total of 4, pushes
    // 1, 3, 2 are listed in that order, but the bar goes to 25%, 75% and stays at 75%.
    const 到达: (number | string)[] = [];
    const 记下 = (什么: number | string) => {
      到达.push(什么);
      经过.textContent = 到达.join(' → ');
    };
    let 最新 = 0;
    走到(0);
    经过.textContent = '';
    await 跟随进度(({ step, total }) => {
      记下(step);
      最新 = Math.max(最新, step);
      走到(最新 / total);
    });
    记下(双语('回答', 'answer'));
    // The answer fills the bar even when no push came through.
    走到(1);
  };
  // 三个按钮共用一条进度，一次只走一个。
  const 一次一个 = (做: () => Promise<void>) => async () => {
    // 按钮们 is declared further down; that works because this body runs only on a press, when the
    // list exists.
    for (const 按钮 of 按钮们) 按钮.设置禁用(true);
    // Unlocks after failure too. With a rule in play, 做 settles only once the rule has been
    // removed, so two runs never overlap.
    await 做().finally(() => 按钮们.forEach((按钮) => void 按钮.设置禁用(false)));
  };
  const 按钮们 = [
    new 主要按钮({ 文本: 双语('跟随', 'Follow'), 点击处理函数: 一次一个(跟随) }),
    new 普通按钮({
      文本: 双语('乱序', 'Out of order'),
      点击处理函数: 一次一个(() => 捣乱期间({ path: 示例进度契约.路径, fault: 'reverse-push' }, 跟随)),
    }),
    new 普通按钮({
      文本: 双语('连不上', 'No socket'),
      点击处理函数: 一次一个(() => 捣乱期间({ path: '/ws', fault: 'refuse' }, 跟随)),
    }),
  ];
  return 创建竖排([创建横排(按钮们), 轨道, 经过]);
}

/** 离线条只听请求的结果，所以要不停地试。 */
function 创建断网(信号: AbortSignal): HTMLElement {
  const 经过 = 创建元素('output', { style: 经过样式, 'aria-label': 双语('网络', 'Network') });
  const 断网 = async () => {
    经过.textContent = '';
    await 关上端口(断网秒数);
    let 断过 = false;
    // At most 60 tries with 500 ms before each, so at least 30 seconds if the connection never
    // returns. The loop also ends when the element's signal is aborted.
    for (let 次 = 0; 次 < 最多试探 && !信号.aborted; 次 += 1) {
      await 慢一点(试探间隔);
      const 连得上 = await 连得上服务();
      // The port may still answer at first, so being online counts only after one failed try. For
      // online, offline, online, the first try shows nothing, the second reports the loss, and the
      // third reports the return and stops.
      断过 ||= !连得上;
      if (断过) 经过.textContent = 连得上 ? 双语('又连上了', 'Back online') : 双语('连不上服务', 'No connection');
      if (断过 && 连得上) return;
    }
  };
  return 创建竖排([创建横排(new 主要按钮({ 文本: 双语('断开网络', 'Cut the network'), 点击处理函数: 断网 })), 经过]);
}
