/*
 * Runs the bottom panel of the room: opens one kind of content, swaps it for another, and carries
 * out what a tapped or dropped card asks for. 打开 and 打开布置 pass their content to 换上, which closes
 * the old panel, mounts a new 转盘面板 and lifts the room. Card callbacks then lead to 喂, 扔 or 确认购买,
 * which write through 处理菜 and 买装饰. Pet state is read afresh at each step, and 刷新 brings an open
 * feeding or shop panel up to date with it.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 填入文案 } from '../../../toolkit/texts';
import { 提交拍照预约 } from '../../diet/hand-over';
import { 填绒豆名字 } from '../../shell/data/mascot-name';
import { 打开表单底部弹层 } from '../../shell/kit/sheets/form-sheet';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 播放音效 } from '../../shell/sound/effects';
import { 屏幕转设计坐标, 点中主角 } from '../design-units';
import { 按id取食物图标 } from '../food-icons';
import { 为什么没有菜 } from '../pet/feeding';
import { type 今日菜项, 取宠物状态 } from '../pet/state';
import { 买装饰, 处理菜 } from '../pet/writes';
import { 主角矩形, 房间宽, 房间高 } from '../room-layout';
import { 翻译固定文案 } from '../texts';
import { 返回时先收起 } from './back';
import { 创建拖影, 让拖影飞, type 面板项目 } from './card';
import { 取商店项目, 取喂食项目, 商店右上文案 } from './items';
import { 取分组话, 取变质话, 取吃饱话, 取喂食话 } from './lines';
import { 选餐抽屉 } from './meal-picker';
import { 中心 } from './motion';
import { 垃圾桶 } from './trash-can';
import { type 转盘参数, 转盘面板 } from './turntable';

export type 面板舞台 = { 设置基础表情(表情: 'happy' | 'expect'): void; 主角吃(): void; 主角嫌弃(): void };
export type 面板依赖 = {
  取舞台(): 面板舞台 | null;
  取舞台层(): HTMLElement;
  取页面(): HTMLElement;
  取宿主(): HTMLElement | ShadowRoot;
  叫醒(): void;
  说话(文字: string, 毫秒: number): void;
  去饮食页(): void;
  喂食面板打开了(): void;
};
/**
 * 选中, 收回 and 去商店 are called after the panel has let go of its state, so they may open another
 * panel themselves.
 */
export type 布置选项 = {
  右上: string;
  项目: readonly 面板项目[];
  已摆: boolean;
  选中(id: string): void;
  收回(): void;
  去商店(): void;
};
type 面板种类 = '喂食' | '商店' | '布置';
/**
 * The four picked keys have no default in 换上; anything else given here overrides the default
 * there.
 */
type 面板内容 = Pick<转盘参数, '标题' | '右上' | '项目' | '点击居中'> & Partial<转盘参数>;

const 没有菜的话 = { 没读到: '小窝还没读到', 没记过: '小窝喂食空文案', 吃光了: '小窝喂食吃光文案' } as const;
const 找菜 = (菜id: string) => 取宠物状态().今日已拍的菜.find(({ id }) => id === 菜id);

/** 小窝底部的喂食、商店和布置面板，一次只开一个。 */
export class 小窝面板控制 {
  private readonly 依赖: 面板依赖;
  private readonly 垃圾桶 = new 垃圾桶();
  private 面板: 转盘面板 | null = null;
  private 面板种类: 面板种类 | null = null;
  private 选餐: 选餐抽屉 | null = null;
  private 收好了 = () => {};
  /**
   * Held from the start of a feed until its 拖影 is removed 2800 ms later. It lives here, not in the
   * panel, so closing and reopening does not allow a second dish early.
   */
  private 喂食中 = false;
  private 喂食话序 = 0;

  constructor(依赖: 面板依赖) {
    this.依赖 = 依赖;
  }

  面板是否打开(): boolean {
    return this.面板种类 !== null;
  }

  打开(种类: '喂食' | '商店'): void {
    // 换上 has to come before the two calls after it: its 收起 may set 'happy' and hides the can, and
    // 同步垃圾桶 reads the new 面板种类.
    if (this.面板种类 === 种类) return;
    if (种类 === '喂食') this.依赖.叫醒();
    this.换上(种类, 种类 === '喂食' ? this.喂食内容() : this.商店内容());
    this.依赖.取舞台()?.设置基础表情('expect');
    this.同步垃圾桶();
    轻触反馈();
    if (种类 === '喂食') this.依赖.喂食面板打开了();
  }

  打开喂食或选餐(): void {
    // An empty menu goes straight to the meal picker, except while the state is unread: then the
    // panel opens and says so.
    if (取宠物状态().今日已拍的菜.length === 0 && 为什么没有菜() !== '没读到') this.打开选餐();
    else this.打开('喂食');
  }

  打开布置({ 右上, 项目, 已摆, 选中, 收回, 去商店 }: 布置选项): void {
    const 收起再 = (然后: () => void) => {
      // A second tap during the slide-out finds 面板 null or replaced and does nothing, so the
      // action runs once.
      if (this.面板 !== 面板) return;
      void this.收起();
      然后();
    };
    const 面板 = this.换上('布置', {
      标题: 翻译固定文案('小窝布置面板标题'),
      右上,
      项目,
      已买文案: '',
      空状态: {
        文字: () => 翻译固定文案(取宠物状态().已载入 ? '小窝布置没有合适' : '小窝还没读到'),
        按钮: () => 翻译固定文案('小窝去商店'),
        点击: () => 收起再(去商店),
      },
      点击居中: ({ id }) => 收起再(() => 选中(id)),
    });
    if (!已摆) return;
    const children = 翻译固定文案('小窝布置收回');
    面板.元素.append(创建元素('button', { className: '收回钮', children, onclick: () => 收起再(收回) }));
  }

  打开选餐(): void {
    void this.收起();
    this.依赖.叫醒();
    this.选餐 = new 选餐抽屉(this.依赖.取页面(), (日期, 餐次) => {
      this.依赖.去饮食页();
      提交拍照预约({ 日期, 餐次, 拍完回宠物页: true });
    });
    this.选餐.打开();
  }

  /**
   * Everything before the await runs at once, so callers can drop the promise and open the next
   * panel immediately. The locals keep hold of the old panel for 销毁, since the fields may already
   * belong to a new one.
   */
  async 收起(): Promise<void> {
    // Stands before the early return because the drawer can be open without a panel. The field is
    // not cleared, but closing a closed drawer does nothing.
    this.选餐?.关闭();
    const { 面板, 面板种类 } = this;
    if (!面板) return;
    this.面板 = null;
    this.面板种类 = null;
    if (面板种类 !== '布置') this.依赖.取舞台()?.设置基础表情('happy');
    this.挪房间(0);
    this.垃圾桶.隐藏();
    this.收好了();
    await 面板.收起();
    面板.销毁();
  }

  刷新(): void {
    // A 布置 panel keeps the items it was opened with.
    if (this.面板种类 === '商店') {
      this.面板?.设置项目(取商店项目());
      this.面板?.设置右上(商店右上文案());
    } else if (this.面板种类 === '喂食') {
      this.面板?.设置项目(取喂食项目());
      this.同步垃圾桶();
    }
  }

  晃垃圾桶(): void {
    this.垃圾桶.晃一晃();
  }

  private 换上(种类: 面板种类, 内容: 面板内容): 转盘面板 {
    void this.收起();
    const 页面 = this.依赖.取页面();
    const 参数: 转盘参数 = {
      可拖出: false,
      金币图标: 素材地址('小窝', '团币'),
      已买文案: 翻译固定文案('小窝已买'),
      变质文案: 翻译固定文案('小窝变质了'),
      拖放: () => false,
      关闭: () => void this.收起(),
      ...内容,
    };
    const 面板 = new 转盘面板(参数, (拖影) => 页面.append(拖影));
    this.面板 = 面板;
    this.面板种类 = 种类;
    // Must precede 抬起房间: a detached element has an offsetTop of 0. Once mounted, offsetTop ignores
    // the slide-in transform and gives the final place.
    页面.append(面板.遮罩, 面板.元素);
    this.收好了 = 返回时先收起(面板.元素, () => void this.收起(), 面板.遮罩);
    this.抬起房间(面板.元素);
    return 面板;
  }

  private 喂食内容(): 面板内容 {
    return {
      标题: 填绒豆名字(翻译固定文案('小窝喂食标题')),
      右上: 翻译固定文案('小窝喂食右上'),
      项目: 取喂食项目(),
      可拖出: true,
      空状态: {
        文字: () => 翻译固定文案(没有菜的话[为什么没有菜()]),
        按钮: () => 翻译固定文案(为什么没有菜() === '吃光了' ? '小窝再拍一张' : '小窝去记一餐'),
        点击: () => this.打开选餐(),
      },
      点击居中: (项) => (项.占位 ? this.打开选餐() : this.点一下(项)),
      拖动中: (项, x, y) => {
        if (项?.变质) this.垃圾桶.设状态(this.垃圾桶.命中(x, y) ? '悬' : '拖');
        else this.垃圾桶.设状态('静');
      },
      // Returning true means the drop was taken, and 喂 or 扔 then removes the 拖影. Spoiled dishes
      // branch off before the fullness test, so a full pet does not stop them from being thrown
      // away.
      拖放: ({ id, 变质 }, x, y, 拖影) => {
        if (this.喂食中) return false;
        if (变质) return this.处理变质拖放(id, x, y, 拖影);
        // Distance comes first, because 已吃饱推辞 speaks: a drop that misses the pet should stay
        // silent.
        if (!this.落在主角上(x, y) || this.已吃饱推辞()) return false;
        this.喂(id, 拖影);
        return true;
      },
    };
  }

  private 商店内容(): 面板内容 {
    return {
      标题: 翻译固定文案('小窝商店标题'),
      右上: 商店右上文案(),
      项目: 取商店项目(),
      点击居中: ({ id }) => this.确认购买(id),
    };
  }

  /** 让主角的脚停在面板上方 14 px。 */
  private 抬起房间(面板: HTMLElement): void {
    const [舞台层, 页面] = [this.依赖.取舞台层(), this.依赖.取页面()];
    const { top, height } = 舞台层.getBoundingClientRect();
    // 换面板时房间还在半路上：要扣掉的是此刻画出来的位移，不是它要去的地方。
    const 已抬 = -new DOMMatrix(getComputedStyle(舞台层).transform).f;
    // The measured top includes the current shift, so adding 已抬 back gives the resting place: a
    // room drawn 80 px up has its top at −80, and −80 + 80 = 0.
    const 脚 = top + 已抬 + (height * (主角矩形.y + 0.96 * 主角矩形.高)) / 房间高;
    // With the feet at 700 and the panel top at 560 within the page, the lift is 700 − 546 = 154.
    // Feet already high enough give a negative number, which becomes 0.
    this.挪房间(Math.max(0, Math.round(脚 - (页面.getBoundingClientRect().top + 面板.offsetTop - 14))));
  }

  private 挪房间(抬起: number): void {
    const 舞台层 = this.依赖.取舞台层();
    // Records the target, not the drawn position; the panel stylesheet hides parts of the header
    // on short screens while this is not 0.
    舞台层.dataset.位移 = String(抬起);
    舞台层.style.transition = 'transform .4s cubic-bezier(.2, .8, .2, 1)';
    舞台层.style.transform = `translateY(${-抬起}px)`;
  }

  private 同步垃圾桶(): void {
    const 有变质的 = 取宠物状态().今日已拍的菜.some(({ 变质 }) => 变质);
    if (this.面板种类 === '喂食' && 有变质的) this.垃圾桶.显示(this.依赖.取页面());
    else this.垃圾桶.隐藏();
  }

  private 落在主角上(clientX: number, clientY: number): boolean {
    const { x, y } = 屏幕转设计坐标(this.依赖.取舞台层(), clientX, clientY);
    // The 20 is slack in design units around the figure.
    return 点中主角(x, y, 20);
  }

  private 取嘴屏幕位置(): { x: number; y: number } {
    const { left, top, width, height } = this.依赖.取舞台层().getBoundingClientRect();
    const { x, y, 宽, 高 } = 主角矩形;
    // Design units are scaled to the drawn size first; the final 24 is in screen pixels and does
    // not scale.
    return { x: left + (width * (x + 宽 / 2)) / 房间宽, y: top + (height * (y + 0.57 * 高)) / 房间高 + 24 };
  }

  private 已吃饱推辞(): boolean {
    const 饱了 = 取宠物状态().饱腹 >= 100;
    if (饱了) this.依赖.说话(取吃饱话(), 2200);
    return 饱了;
  }

  /** 变质的只有一个去处：拖不动的人点一下也扔得掉。 */
  private 点一下(项: 面板项目): void {
    if (this.喂食中 || (!项.变质 && this.已吃饱推辞())) return;
    const 卡图 = this.面板?.元素.querySelector('.转盘项[data-中] .卡图');
    if (!卡图) return;
    const 拖影 = 创建拖影(项, 中心(卡图));
    this.依赖.取页面().append(拖影);
    if (项.变质) this.扔(项.id, 拖影);
    else this.喂(项.id, 拖影);
  }

  /** 面板中途收起，这一口也照样吃完。 */
  private 喂(菜id: string, 拖影: HTMLElement): void {
    if (!找菜(菜id)) return 拖影.remove();
    // Timeline: 400 ms of flight, then 吃下; fading starts at 2600 and removal with unlocking
    // follows at 2800. The lock runs its full length even if the dish is gone on landing.
    this.喂食中 = true;
    让拖影飞(拖影, '嘴', this.取嘴屏幕位置());
    setTimeout(() => {
      // 飞的这一会儿里也许换了人，或者过了 03:00。
      const 菜 = 找菜(菜id);
      if (菜 && !菜.变质) this.吃下(菜);
      else 拖影.remove();
    }, 400);
    setTimeout(() => 拖影.toggleAttribute('data-吃完', true), 2600);
    setTimeout(() => {
      拖影.remove();
      this.喂食中 = false;
    }, 2800);
  }

  private 吃下(菜: 今日菜项): void {
    this.依赖.取舞台()?.主角吃();
    播放音效('喂食');
    // 先挑话再记：记下以后，这一组就算讲过了。
    const 分组 = 按id取食物图标(菜.图标)?.分组;
    const 科普 = 分组 && !取宠物状态().今日已科普分组.includes(分组) ? 取分组话(分组) : undefined;
    // The counter moves only when no group line was found, so group lines do not skip a feeding
    // line.
    const 话 = 科普 ?? 取喂食话(++this.喂食话序);
    void 处理菜(菜, '喂');
    this.依赖.说话(话, 3000);
  }

  private 扔(菜id: string, 拖影: HTMLElement): void {
    const 菜 = 找菜(菜id);
    if (!菜) return 拖影.remove();
    // The can's centre is read before 刷新, which may hide the can once no spoiled dish is left.
    让拖影飞(拖影, '桶', this.垃圾桶.取中心());
    setTimeout(() => {
      拖影.remove();
      播放音效('扔垃圾');
    }, 260);
    轻触反馈();
    void 处理菜(菜, '扔');
    this.刷新();
  }

  private 处理变质拖放(菜id: string, x: number, y: number, 拖影: HTMLElement): boolean {
    if (this.垃圾桶.命中(x, y)) {
      this.扔(菜id, 拖影);
      return true;
    }
    if (this.落在主角上(x, y)) {
      this.依赖.说话(取变质话(), 2000);
      this.依赖.取舞台()?.主角嫌弃();
    }
    return false;
  }

  private 确认购买(装饰id: string): void {
    // Looked up again at tap time, so price and ownership are current; an item that has left the
    // shop is ignored.
    const 商品 = 取商店项目().find(({ id }) => id === 装饰id);
    if (!商品 || 商品.已买) return;
    if (商品.不够) return void 显示短提示(翻译固定文案('小窝代币不足'));
    const 买 = async () => {
      if (await 买装饰(商品)) 显示短提示(翻译固定文案('小窝买下成功'));
    };
    打开表单底部弹层(
      this.依赖.取宿主(),
      填入文案(翻译固定文案('小窝买下确认标题'), { n: 商品.价格 }),
      填入文案(翻译固定文案('小窝买下确认说明'), { name: 商品.名称 }),
      创建元素('div'),
      async () => void 买(),
      翻译固定文案('小窝买下'),
    );
  }
}
