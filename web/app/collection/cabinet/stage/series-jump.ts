/*
 * Moves a hopping figure from cabinet to cabinet, reusing one canvas and one stage. 请求 starts a
 * hop if the host allows it; 跳一次 loads the next layout, switches the series and hands the figure a
 * generator that does the flight. When that lands, 接着跳 asks for another hop or ends the run. A
 * token shared by these steps lets an interrupted hop notice that it is stale.
 */
import type { 展柜演员, 站位, 行为 } from './actor';
import { 初始绒豆行为 } from './behaviours';
import { 柜宽, 盖布顶y } from './frame';
import { 取展柜布局 } from './layouts';
import { 站到, 跳到落脚点 } from './moves';
import type { 行为环境 } from './places';
import type { 展柜舞台 } from './stage';

export type 下一跳 = { 系列id: string; 画布容器: HTMLElement };

export type 跳转宿主 = {
  readonly 舞台: 展柜舞台;
  readonly 画布: HTMLCanvasElement;
  readonly 环境: 行为环境;
  取当前系列id(): string | undefined;
  取绒豆(): 展柜演员 | undefined;
  可跳(): boolean;
  切到系列(系列id: string, 站高: number): void;
};

/** 站在这个柜顶的盖布上，脚有多高。 */
export const 盖布上的站高 = (舞台: 展柜舞台, 柜顶: 站位): number => 舞台.按深度取点(柜顶.x, 盖布顶y, 柜顶.深度).y;

/** 没有协议时，白绒豆跟着人一个柜顶一个柜顶地跳过去。 */
export class 展柜系列跳转 {
  private 进行中 = false;
  /** 每一跳、每次结束都换一个：被打断的那一跳醒来时不再接着做。 */
  private 令牌 = 0;
  private 取下一跳: (系列id: string) => 下一跳 | undefined = () => undefined;
  private 结束回调: (() => void) | undefined;
  private readonly 宿主: 跳转宿主;

  constructor(宿主: 跳转宿主) {
    this.宿主 = 宿主;
  }

  跳转中(): boolean {
    return this.进行中;
  }

  设置下一跳来源(来源: (系列id: string) => 下一跳 | undefined): void {
    this.取下一跳 = 来源;
  }

  设置结束回调(回调: (() => void) | undefined): void {
    this.结束回调 = 回调;
  }

  /** 正在跳或者跳起来了就是 true。 */
  请求(): boolean {
    if (this.进行中) return true;
    const [绒豆, 下一跳] = [this.宿主.取绒豆(), this.下一跳()];
    if (!this.宿主.可跳() || !绒豆 || !下一跳) return false;
    this.进行中 = true;
    this.跳一次(绒豆, 下一跳).catch((错误) => {
      console.error('白绒豆跨柜跳失败', 错误);
      this.结束();
    });
    return true;
  }

  结束(): void {
    this.进行中 = false;
    this.令牌 += 1;
    this.结束回调?.();
  }

  private 下一跳(): 下一跳 | undefined {
    const 系列id = this.宿主.取当前系列id();
    return 系列id === undefined ? undefined : this.取下一跳(系列id);
  }

  private async 跳一次(绒豆: 展柜演员, { 系列id, 画布容器 }: 下一跳): Promise<void> {
    const { 宿主 } = this;
    const { 舞台, 画布 } = 宿主;
    const 令牌 = ++this.令牌;
    // 跳不成就连布局也不换，舞台才不会和眼前的柜子对不上。
    const 仍要 = () => 令牌 === this.令牌 && 宿主.可跳() && 宿主.取绒豆() === 绒豆 && 画布.parentElement !== null;
    const 载入了 = await 舞台.载入系列(取展柜布局(系列id), 仍要);
    // A changed token means someone else now owns the state, so this hop must not call 结束 and stop
    // them.
    if (令牌 !== this.令牌) return;
    const [落点, 旧容器] = [舞台.落脚点表.get('roof2'), 画布.parentElement];
    if (!载入了 || !落点 || !旧容器) return this.结束();

    const 站高 = 盖布上的站高(舞台, 落点);
    const [旧x, 旧y] = 舞台.投影到画面(绒豆.位置.x, 绒豆.位置.y + 绒豆.垫高, 绒豆.位置.z);
    宿主.切到系列(系列id, 站高);
    // A private copy: 重新投影 moves its X, and the real landing place must keep its own X, occupants
    // and neighbours.
    const 途中: 站位 = { ...落点, id: 'transit', 占用: new Set(), 邻居: [] };
    站到(绒豆, 途中);
    // 起跳以前，两个柜子都还在滑，它得一直站在旧柜子的那个地方。
    const 重新投影 = () => {
      const [旧, 新] = [旧容器.getBoundingClientRect(), 画布容器.getBoundingClientRect()];
      if (旧.width === 0 || 新.width === 0) return;
      // Old design units go to screen pixels and then to the new cabinet's units. With both
      // cabinets 柜宽/2 wide and the new one 100 px further right, a value shrinks by 200.
      const 换算 = (值: number, 相差: number) => (值 * 旧.width + 相差 * 柜宽) / 新.width;
      const { 原点, 方向 } = 舞台.画面射线(换算(旧x, 旧.left - 新.left), 换算(旧y, 旧.top - 新.top));
      // A ray that does not head into the scene has no usable hit on the landing plane, and the
      // division below would blow up.
      if (方向.z >= -1e-6) return;
      const 交点 = 原点.addScaledVector(方向, (落点.Z - 原点.z) / 方向.z);
      途中.X = 交点.x;
      绒豆.位置.x = 交点.x;
      绒豆.垫高偏移 = 交点.y - 站高;
    };
    重新投影();
    画布容器.append(画布);
    绒豆.垫高 = Math.max(0, 站高 - 途中.H);
    绒豆.睡觉中 = false;
    绒豆.想睡觉 = false;
    绒豆.自转 = 0;
    绒豆.行为 = this.跳过去(绒豆, 落点, 重新投影);
  }

  private *跳过去(绒豆: 展柜演员, 落点: 站位, 重新投影: () => void): 行为 {
    const { 环境 } = this.宿主;
    let 起跳偏移: number | undefined;
    const 飞行每帧 = (p: number) => {
      // Taken on the first flight frame, after the last reprojection. An offset of 0.4 is 0.3 at p
      // = 0.25 and gone at p = 1.
      起跳偏移 ??= 绒豆.垫高偏移;
      绒豆.垫高偏移 = 起跳偏移 * (1 - p);
    };
    yield* 跳到落脚点(环境, 绒豆, 落点, { 长跳: true, 起跳前每帧: 重新投影, 飞行每帧 });
    绒豆.目标朝向 = 0;
    this.接着跳();
    yield* 初始绒豆行为(环境, 绒豆, 0.3);
  }

  private 接着跳(): void {
    const { 令牌 } = this;
    // 这时还在模拟的一步里面，而结束回调会换掉演员，所以总是等到这一步以后。
    setTimeout(() => {
      if (令牌 !== this.令牌) return;
      // Cleared first, or 请求 would return true at once without starting a hop.
      this.进行中 = false;
      if (!this.请求()) this.结束();
    });
  }
}
