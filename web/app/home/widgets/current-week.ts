import { 创建元素, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import { 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import { 翻译项目词条 } from '../../../toolkit/texts';
import { 选定计划日 } from '../../protocol/page/handover';
import { 读取当前护肤计划 } from '../../shell/data/plans';
import { 轻触反馈 } from '../../shell/haptics';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 创建首页周卡 } from './week-card';

const 占位外观 = {
  width: '100%',
  minHeight: '132px',
  border: '1px solid var(--首页卡片边框)',
  borderRadius: '24px',
  background: 'var(--首页协议卡片)',
  color: 'var(--首页次要文字)',
  font: 'inherit',
};

/** 首页上的这一周：跟着最新的计划走，点它打开今天。 */
export class 首页本周 extends 组件基类 {
  private readonly 用户id: string;
  private readonly 打开计划: () => void;
  private 卡片: HTMLElement | null = null;
  private 读取次数 = 0;

  static {
    组件基类.注册组件('vorbel-home-week', 首页本周);
  }

  constructor(用户id?: string, 打开计划?: () => void) {
    super();
    this.用户id = 要求组件构造参数(用户id, '首页本周');
    this.打开计划 = 要求组件构造参数(打开计划, '首页本周');
  }

  protected override async 当加载时(): Promise<void> {
    this.style.display = 'block';
    this.换上(this.卡片 ?? 创建元素('div', { style: 占位外观 }));
    await this.更新();
  }

  /** 读到之前，上次的卡片留在原处。 */
  async 更新(): Promise<void> {
    const { 渲染信号 } = this;
    this.读取次数 += 1;
    const 第几次 = this.读取次数;
    const 过时了 = () => 渲染信号.aborted || 第几次 !== this.读取次数;
    try {
      const { 协议 } = await 读取当前护肤计划(this.用户id);
      if (过时了()) return;
      const 开始日期 = 协议?.weeklyProtocol?.startDate;
      const 日序号 = 开始日期 ? 计算日期字符串差(开始日期, 取用户业务日期()) : -1;
      const 打开 = (哪天: number) => {
        选定计划日(哪天);
        this.打开计划();
      };
      this.卡片 = 创建首页周卡(协议, 日序号, 打开).页面;
      this.换上(this.卡片);
    } catch (错误) {
      void this.log.warn('首页读取本周计划失败', 错误);
      if (!过时了() && !this.卡片) this.换上(this.创建重试());
    }
  }

  private 创建重试(): HTMLElement {
    return 创建元素('button', {
      type: 'button',
      style: 占位外观,
      onclick: () => {
        轻触反馈();
        void this.更新();
      },
      children: 翻译项目词条('卡片加载失败'),
    });
  }

  private 换上(元素: HTMLElement): void {
    for (const 旧的 of [...this.shadow.children]) if (旧的.tagName !== 'STYLE') 旧的.remove();
    this.shadow.append(元素);
  }
}
