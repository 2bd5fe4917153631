/*
 * Runs the three-line room tour and opens the first-visit cards for furniture. 当前步 drives the
 * tour: 讲 moves it on, and the speech queue, halos, coins, click layer and face all follow from
 * it. While it runs, the speech queue is held in exclusive mode, which is released when 讲 gets a
 * step without a line. The stored hint marks decide whether the tour starts by itself and whether
 * a card still appears.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 读取展柜已拥有 } from '../../collection/boxes/status';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 高亮家具光环 } from '../furniture';
import { 返回时先收起 } from '../panels/back';
import type { 家具名 } from '../room-layout';
import { 翻译固定文案 } from '../texts';
import { 按揭晓排序造型 } from '../wardrobe/looks';
import { 占用首次提示, 首次提示已说 } from './first-hints';
import { 家具卡, 家具卡种类 } from './furniture-card';
import { type 小窝话队列, 档位 } from './speech-queue';

const 三句话 = [
  { 键: '小窝三句话一', 家具们: [], 团币: false },
  { 键: '小窝三句话二', 家具们: ['商店'], 团币: true },
  { 键: '小窝三句话三', 家具们: ['展柜', '衣柜'], 团币: false },
] as const;

type 讲解依赖 = {
  用户id: string;
  话: 小窝话队列;
  取舞台层(): HTMLElement;
  取光环层(): HTMLElement;
  讲解脸(开: boolean): void;
  重画气泡(): void;
  收掉头顶话(): void;
  能开始讲(): boolean;
  准备重看(): void;
  去: { 去首页(): void; 换衣服(): void; 展柜(): void; 商店(): void };
};

/** 三句话讲完这间屋子，点一下说一句；还有三件家具各自的卡片。 */
export class 小窝讲解 {
  readonly 帮助钮 = 创建元素('button', {
    className: '帮助钮',
    ariaLabel: 翻译固定文案('小窝帮助钮'),
    children: 创建元素('span', { ariaHidden: 'true', children: '?' }),
    onclick: () => this.重看(),
  });
  readonly 点击层 = 创建元素('button', {
    className: '讲解点击层',
    hidden: true,
    ariaLabel: 双语('下一句', 'Next'),
    // After the last line this asks for step 4, which does not exist and so ends the tour.
    onclick: () => this.讲(this.当前步 + 1),
  });
  readonly 气泡页码 = 创建元素('span', { className: '气泡页码', hidden: true });
  readonly 家具卡: 家具卡;
  private readonly 依赖: 讲解依赖;
  private 衣柜只有原味 = false;
  private 待播: boolean;
  /** 从 1 数起；0 是没在讲。 */
  private 当前步 = 0;
  private 讲完了 = () => {};

  constructor(依赖: 讲解依赖) {
    this.依赖 = 依赖;
    this.待播 = !首次提示已说(依赖.用户id, '三句话');
    this.家具卡 = new 家具卡({
      // The wardrobe button leads to the home page when only the plain look is owned, otherwise to
      // changing clothes.
      去: (种类, 衣柜空) => 依赖.去[种类 !== '衣柜' ? 种类 : 衣柜空 ? '去首页' : '换衣服'](),
      关了: () => {
        高亮家具光环(依赖.取光环层(), []);
        依赖.重画气泡();
      },
    });
  }

  尝试开始(): void {
    // The mark is claimed only after these checks pass, so a start that comes too early can be
    // tried again.
    if (!this.待播 || this.当前步 > 0 || !this.依赖.能开始讲() || this.卡片开着()) return;
    this.待播 = false;
    if (占用首次提示(this.依赖.用户id, '三句话')) this.讲(1);
  }

  重看(): void {
    轻触反馈();
    this.家具卡.关闭();
    this.依赖.准备重看();
    // 自己点开看过的人，不用紧接着再听一遍。
    this.待播 = false;
    占用首次提示(this.依赖.用户id, '三句话');
    if (this.当前步 === 0) this.讲(1);
  }

  /** 给出了卡片就回答 true，家具自己的事等卡片上的按钮。 */
  处理点击家具(名: 家具名): boolean {
    const 种类 = 家具卡种类(名);
    if (!种类) return false;
    const 衣柜空 = 种类 === '衣柜' && this.衣柜只有原味;
    // The empty-wardrobe card skips the mark: it appears on every tap and leaves the normal
    // wardrobe card unused for later.
    if (!衣柜空 && !占用首次提示(this.依赖.用户id, `家具${种类}`)) return false;
    高亮家具光环(this.依赖.取光环层(), [名], true);
    this.家具卡.显示(种类, 衣柜空);
    this.依赖.收掉头顶话();
    this.依赖.重画气泡();
    return true;
  }

  卡片开着(): boolean {
    return this.家具卡.开着();
  }

  讲着(): boolean {
    return this.当前步 > 0 || this.卡片开着();
  }

  提示要等(): boolean {
    return this.待播;
  }

  装饰气泡(气泡: HTMLElement, 有字: boolean): void {
    this.气泡页码.hidden = this.当前步 === 0 || !有字;
    this.气泡页码.textContent = this.当前步 > 0 ? `${this.当前步}/${三句话.length}` : '';
    if (this.当前步 > 0) 气泡.setAttribute('data-讲解', '1');
    else 气泡.removeAttribute('data-讲解');
  }

  async 刷新衣柜是否只有原味(): Promise<void> {
    const 拥有的 = await 读取展柜已拥有();
    // If the read yields nothing, the earlier answer stays in force.
    if (拥有的) this.衣柜只有原味 = 按揭晓排序造型(拥有的).length === 1;
  }

  页面停用(): void {
    if (this.当前步 > 0) this.讲(0);
    this.家具卡.关闭();
  }

  /** 没有这一步，就是讲完了。 */
  private 讲(步: number): void {
    const { 话, 取光环层, 取舞台层 } = this.依赖;
    // Step 0 reads index -1 and step 4 reads index 3; both give undefined, which means the end.
    const 这一句 = 三句话[步 - 1];
    // Must be worked out before 当前步 changes, as it tells a fresh start from a move to the next
    // line.
    const 开讲 = 这一句 !== undefined && this.当前步 === 0;
    if (开讲) 话.开始独占();
    this.当前步 = 这一句 ? 步 : 0;
    高亮家具光环(取光环层(), 这一句?.家具们 ?? []);
    for (const 币 of 取舞台层().querySelectorAll('.团币掉落')) 币.classList.toggle('教学亮', 这一句?.团币 === true);
    if (这一句) 话.说(翻译固定文案(这一句.键), 档位.讲解);
    else 话.结束独占();
    if (!这一句) {
      this.讲完了();
      // 自己开讲的，没有可以回去的地方。
      if (this.点击层.matches(':focus-visible')) this.帮助钮.focus({ preventScroll: true });
    }
    // Hidden only after the focus check above, because a hidden button cannot keep the focus that
    // is to be handed to 帮助钮.
    this.点击层.hidden = !这一句;
    // Registered once per tour, when the layer is already visible; the returned function is kept
    // for the end.
    if (开讲) this.讲完了 = 返回时先收起(this.点击层, () => this.讲(0), this.点击层);
    this.依赖.讲解脸(这一句 !== undefined);
    this.依赖.重画气泡();
  }
}
