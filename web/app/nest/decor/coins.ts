/*
 * Lays the coins waiting to be picked up on the floor of the room and runs their collection. The
 * pet state says which coins are pending; two slots hold those on the floor, and 显示待收 brings the
 * slots in line with that state. A tap starts the write and the flight to the pill together, and
 * once the write answers, the slot is freed and the floor is refilled.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 填入文案 } from '../../../toolkit/texts';
import { 减弱动效中, 等待动画 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 播放音效 } from '../../shell/sound/effects';
import { 按设计坐标放置 } from '../design-units';
import { 中心 } from '../panels/motion';
import { 取宠物状态, type 待收团币项 } from '../pet/state';
import { 收团币 } from '../pet/writes';
import { 团币落点坐标, 房间宽, 房间高 } from '../room-layout';
import { 翻译固定文案 } from '../texts';

export type 团币层依赖 = {
  取舞台层(): HTMLElement;
  取药丸(): HTMLElement;
  团币出现了(): void;
  主角开心跳(): void;
  说话(文字: string): void;
};

const 到账话 = { 完美打卡: '小窝完美打卡团币话', 来看它: '小窝来看它团币话' } as const;
type 团币种类 = keyof typeof 到账话;
type 地上的币 = { 项: 待收团币项; 种类: 团币种类; 元素: HTMLElement; 收取中: boolean };

const 掉下来: Keyframe[] = [
  { transform: 'translateY(-130px)', opacity: 0 },
  { transform: 'none', opacity: 1, offset: 0.55 },
  { transform: 'translateY(-12px)', offset: 0.78 },
  { transform: 'none', opacity: 1 },
];

/** 地上等人来捡的团币，一次最多两枚。 */
export class 团币层 {
  private readonly 依赖: 团币层依赖;
  private readonly 落点: (地上的币 | null)[] = [null, null];

  constructor(依赖: 团币层依赖) {
    this.依赖 = 依赖;
  }

  显示待收(): void {
    const { 待收团币 } = 取宠物状态();
    const { 落点 } = this;
    落点.forEach((币, 序) => {
      // A coin being collected keeps its slot even after it has left the pending list, so no other
      // coin lands there before the answer.
      if (!币 || 币.收取中 || 待收团币.some(({ id }) => id === 币.项.id)) return;
      币.元素.remove();
      落点[序] = null;
    });
    // Of three pending coins with both slots empty, the first two land and the third waits for a
    // later call.
    const 没落地的 = 待收团币.filter(({ id }) => !落点.some((币) => 币?.项.id === id));
    落点.forEach((原有, 序) => {
      const 项 = 原有 ? undefined : 没落地的.shift();
      const 币 = 项 ? this.放一枚(序, 项) : 原有;
      if (!币) return;
      落点[序] = 币;
      币.元素.ariaLabel = 填入文案(翻译固定文案(待收团币.length > 1 ? '小窝收团币序号' : '小窝收团币'), { n: 序 + 1 });
    });
  }

  private 放一枚(序: number, 项: 待收团币项): 地上的币 {
    const 种类 = 项.来源 === '完美打卡' ? '完美打卡' : '来看它';
    const 图 = 创建元素('img', { src: 素材地址('小窝', '团币'), alt: '', draggable: false });
    const 身 = 创建元素('span', { className: '团币身', children: 图 });
    const 元素 = 创建元素('button', { className: '团币掉落', 'data-种类': 种类, children: 身 });
    const 币: 地上的币 = { 项, 种类, 元素, 收取中: false };
    元素.onclick = (事件) => {
      事件.stopPropagation();
      this.收取(序, 币).catch((错误: unknown) => 获得网页日志().error('收团币失败', 错误));
    };
    const { x, y } = 团币落点坐标[序] ?? { x: 房间宽 / 2, y: 房间高 / 2 };
    按设计坐标放置(元素, x, y);
    this.依赖.取舞台层().append(元素);
    if (!减弱动效中()) 身.animate(掉下来, { duration: 500, easing: 'ease-in' });
    this.依赖.团币出现了();
    return 币;
  }

  /** 服务答了才让出位置：下一枚不会落在还在飞的这一枚上。 */
  private async 收取(序: number, 币: 地上的币): Promise<void> {
    if (币.收取中) return;
    // Set before the first await, so a second tap during the flight returns at the check above.
    币.收取中 = true;
    const 收到了 = await 收团币(币.项, this.飞向药丸(币.元素));
    if (this.落点[序] === 币) this.落点[序] = null;
    if (收到了) this.到账(币.种类);
    else 币.元素.remove();
    // If the coin is still pending after a failed write, this drops a new element for it.
    this.显示待收();
  }

  private async 飞向药丸(元素: HTMLElement): Promise<void> {
    元素.style.pointerEvents = 'none';
    if (!减弱动效中()) {
      const 药丸 = this.依赖.取药丸().getBoundingClientRect();
      const 起点 = 中心(元素);
      // Aims 22px in from the pill's left edge at half its height. With dx 200 and dy -300 the
      // middle frame sits at (90, -195), 60px above the straight line.
      const [dx, dy] = [药丸.left + 22 - 起点.x, 药丸.top + 药丸.height / 2 - 起点.y];
      const transform = [
        'none',
        `translate(${dx * 0.45}px, ${dy * 0.45 - 60}px) scale(0.8)`,
        `translate(${dx}px, ${dy}px) scale(0.45)`,
      ];
      await 等待动画(元素.animate({ transform }, { duration: 500, easing: 'ease-in-out', fill: 'forwards' }));
    }
    元素.remove();
  }

  private 到账(种类: 团币种类): void {
    const 药丸 = this.依赖.取药丸();
    药丸.classList.remove('团币跳');
    // Forces a layout between removing and adding the class, so the jump restarts when a second
    // coin arrives soon after the first.
    药丸.getBoundingClientRect();
    药丸.classList.add('团币跳');
    轻触反馈();
    播放音效('收团币');
    this.依赖.主角开心跳();
    this.依赖.说话(翻译固定文案(到账话[种类]));
  }
}
