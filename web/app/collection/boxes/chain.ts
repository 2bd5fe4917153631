/*
 * Opens the unboxing scene over a page and leads from one box to the next. 打开连续拆盒 picks the
 * parameters, 打开拆盒层 shows the scene and hands back the outcome with a closing function, and
 * continuing reads the status again before the next round. A module-wide flag admits one opening
 * at a time.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 错误提示 } from '../../../toolkit/overlay/toast';
import { 请求应用评分 } from '../../shell/analytics/review-prompt';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 送盒层参数 } from './layer-progress';
import type { 拆盒参数, 拆盒结局 } from './parameters';
import { 当前盒层参数 } from './reconcile';
import { 取可拆送盒数, 盒子可拆, 读取首页盲盒状态, 首页盒子可拆, type 首页盲盒 } from './status';
import { 翻译固定文案 } from './texts';

export type { 拆盒参数, 拆盒结局 };

type 宿主 = HTMLElement | ShadowRoot;
/** 答是不是这一次关上的。 */
type 关上 = (立即: boolean, 关闭后?: () => void) => boolean;
type 导航 = Pick<页面上下文, '打开'> & Partial<Pick<页面上下文, '切换主栏'>>;

/** 拆完一个盒子、场景也关上以后。 */
export function 拆盒后续(): void {
  请求应用评分('unbox').catch((错误: unknown) => 获得网页日志().warn('拆盒后请求评分失败', 错误));
}

/**
 * Covers just the opening itself and is released in `finally`, so an early return or a failed
 * download does not block later taps.
 */
let 正在打开 = false;

/**
 * 答有没有打开；代码还在下载时的第二下不算。`结束时` 来关上；“完成”以后还没关上，人又要走，就再叫一次。
 */
export async function 打开拆盒层(
  宿主: 宿主,
  参数: 拆盒参数,
  结束时: (结局: 拆盒结局, 关上: 关上) => void,
): Promise<boolean> {
  if (正在打开) return false;
  正在打开 = true;
  try {
    const { 拆盒组件 } = await import('../unbox/unbox');
    // During the download the page may have gone or another user may have signed in.
    if (!宿主.isConnected || 获得当前用户id() !== 参数.用户id) return false;
    const 场景 = new 拆盒组件(参数);
    场景.setAttribute('role', 'dialog');
    场景.ariaLabel = 翻译固定文案('拆盒标题');
    let 关了 = false;
    const 关上: 关上 = (立即, 关闭后) => {
      // The first call closes and answers true; later ones answer false, and their 关闭后 does not
      // run.
      if (关了) return false;
      关了 = true;
      关闭交互层(场景, 立即, 关闭后);
      return true;
    };
    for (const 类型 of ['完成', '关闭'] as const) {
      场景.监听发出事件<object>(类型, ({ detail }) => {
        // 完成 does not close by itself, so 关闭 may still follow; once closed, both are ignored.
        if (!关了) 结束时({ 类型, ...detail } as 拆盒结局, 关上);
      });
    }
    打开交互层(宿主, 场景, 场景, 'detail', 场景.请求关闭);
    return 场景.isConnected;
  } catch (错误) {
    void 获得网页日志().warn('打开拆盒失败', 错误);
    错误提示(翻译固定文案('拆盒失败重试'));
    return false;
  } finally {
    正在打开 = false;
  }
}

/** 送的盒子先拆，当前的盒子排在最后。 */
function 下一个盒子(用户id: string, 盲盒: 首页盲盒): 拆盒参数 | null {
  const { 数据, 层状态, 进度 } = 盲盒;
  const 送的 = 取可拆送盒数(数据);
  if (送的 > 0) {
    // With 3 bonus boxes and an openable current box, 3 - 1 + 1 = 3 remain after this one.
    const 继续拆 = { 剩余: 送的 - 1 + (首页盒子可拆(盲盒) ? 1 : 0) };
    return { 用户id, 盒号: 0, 补播绒豆: null, 层: 送盒层参数(), 送的盒子: { 剩余: 送的 }, 继续拆 };
  }
  if (!进度) return null;
  const 层 = 当前盒层参数(用户id, { 状态: 层状态, 进度 });
  return { 用户id, 盒号: 数据.boxNumber, 补播绒豆: null, 层, 送的盒子: null };
}

/** 一个接一个地拆；收下最后一只以后去看它。 */
export function 打开连续拆盒(导航: 导航, 宿主: 宿主, 用户id: string, 盲盒: 首页盲盒, 关闭后: () => void): void {
  const 拆完后 = () => {
    关闭后();
    拆盒后续();
  };
  const 拆 = async (这个: 首页盲盒): Promise<boolean> => {
    const 参数 = 下一个盒子(用户id, 这个);
    return 参数 !== null && 打开拆盒层(宿主, 参数, (结局, 关上) => void 收尾(结局, 关上));
  };
  const 收尾 = async (结局: 拆盒结局, 关上: 关上): Promise<void> => {
    if (结局.类型 === '关闭') return void 关上(false, 关闭后);
    if (!结局.继续) {
      关上(false, 拆完后);
      // 切换主栏 is optional, so 穿上 also falls back to the cabinet when the page cannot switch.
      return 结局.穿上 && 导航.切换主栏 ? 导航.切换主栏('memory') : 导航.打开('cabinet');
    }
    // Read again because the box just opened changed the counts; the choice of bonus boxes only
    // carries over from the start.
    const 最新的 = await 读取首页盲盒状态(用户id, 盲盒.仅送的盒子);
    if (!最新的 || !盒子可拆(最新的)) return void 关上(false, 拆完后);
    // 先关再开：导航不让关压在下面的一层。读的时候人走了，就不再开。
    if (关上(true) && !(await 拆(最新的))) 拆完后();
  };
  void 拆(盲盒);
}
