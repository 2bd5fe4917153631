/*
 * Runs one photo session for adding a product, from opening the camera to its closing. The front
 * photo is recognised as soon as it is taken, the back photo may supply the ingredients, and the
 * confirmation form then saves the product. Closing the camera waits for a running save, removes
 * the photo if nothing was saved and reports the outcome. The fields carry this state between the
 * camera's callbacks.
 */
import { v4 as 新编号 } from 'uuid';
import type { 装备资料 } from '../../../toolkit/contracts/api/products';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 认定用户 } from '../../../toolkit/request/call';
import { 双语, 格式化日期 } from '../../../toolkit/texts';
import { 记录漏斗事件 } from '../../shell/analytics/funnel';
import { AI同意被拒错误 } from '../../shell/consent/ai-consent';
import { 食物相机 } from '../camera/food-camera';
import type { 识别结局 } from '../camera/options';
import { 不上架就收走照片 } from './deeds';
import { 是换了人 } from './failure';
import { type 装备确认界面, 装备确认表单 } from './form';
import { 打开识别确认弹层 } from './outcome-sheet';
import { 是没认出产品, type 装备识别结果, 请求装备识别, 读取成分表 } from './recognition';
import { 提示核对结果 } from './result-tip';
import { 入库, type 改动 } from './rules';
import { 翻译固定文案 } from './texts';

type 去向 = '重新拍' | '手动填写' | '取消';
type 识别 = { 文件: File; 结果: Promise<装备识别结果> };
export type 拍照现场 = {
  用户id: string;
  初始文件组: File[];
  保存(改: 改动, 资料: 装备资料): Promise<unknown>;
  手动录入(): void;
  /** 带着要对人说的话。 */
  结束(消息: string): void;
};

/** 不是“没认出来”的失败答 null。 */
export function 识别失败处理(宿主: ShadowRoot, 错误: unknown): Promise<去向 | null> {
  return new Promise((答) => {
    if (!是没认出产品(错误)) return 答(null);
    打开识别确认弹层(宿主, {
      标题: 翻译固定文案('这张没认出来'),
      说明: 双语(
        '换个光线清楚的角度再拍一张，或者手动填写资料',
        'Try again in clearer light, or fill in the details by hand',
      ),
      主按钮: 翻译固定文案('重新拍'),
      次按钮: 翻译固定文案('手动填写'),
      链接: 翻译固定文案('取消'),
      async 主操作({ 关闭 }) {
        // Closing through the control leaves 放弃 unused, so the answer below is the one that
        // counts.
        关闭();
        答('重新拍');
      },
      次操作: () => 答('手动填写'),
      链接操作: () => 答('取消'),
      放弃: () => 答('取消'),
    });
  });
}

/** 从打开相机到它关上。认出来的正面照服务都存着；没上架的，由这里删掉。 */
export class 装备拍照会话 {
  readonly 相机: 食物相机;
  private readonly 现场: 拍照现场;
  private readonly 我 = 认定用户();
  /**
   * One id for the whole session, so a second attempt to save refers to the same product.
   */
  private readonly 产品id = 新编号();
  private 当前识别: 识别 | null = null;
  private 识别结果: 装备识别结果 | null = null;
  private 要聚焦成分 = false;
  private 表单: 装备确认界面 | null = null;
  private 在存: Promise<unknown> | undefined;
  private 已保存 = false;
  private 已关闭 = false;

  constructor(现场: 拍照现场) {
    this.现场 = 现场;
    this.相机 = new 食物相机({
      用途: '装备',
      日期: 格式化日期(new Date(), { month: 'short', day: 'numeric' }),
      餐次名称: 翻译固定文案('装备'),
      初始文件组: 现场.初始文件组,
      正面已拍: (照片) => this.识别装备照片(照片),
      识别命令: (文件组) => this.识别命令(文件组),
      借用确认界面: () => this.借用确认界面(),
      打点: ({ 来源 }) => void 记录漏斗事件(现场.用户id, 'gear_photo_taken', { source: 来源 }),
    });
    this.相机.addEventListener('已关闭', () => void this.收尾().then(现场.结束), { once: true });
    this.相机.addEventListener('手动录入', 现场.手动录入);
  }

  /** 一张照片只问一次；正面一拍好就开始，拍背面的工夫就认完了。 */
  识别装备照片(文件: File): Promise<装备识别结果> {
    if (this.当前识别?.文件 === 文件) return this.当前识别.结果;
    // A different front photo replaces the current one, whose uploaded picture is cleared before
    // the new request starts.
    this.丢掉照片();
    const 结果 = 请求装备识别(文件, this.我);
    const 记下 = (success: boolean) => () => 记录漏斗事件(this.现场.用户id, 'gear_recognize_result', { success });
    // Passing both handlers handles a rejection on this branch; the caller still receives the
    // failure through the returned promise.
    void 结果.then(记下(true), 记下(false));
    this.当前识别 = { 文件, 结果 };
    return 结果;
  }

  private async 识别命令([正面, 背面]: File[]): Promise<识别结局> {
    if (!正面) return { 成功: false, 说明: '' };
    // True once the camera has closed or another front photo has taken over. It is asked again
    // after each wait, so that a late answer cannot overwrite newer state.
    const 过时了 = () => this.已关闭 || this.当前识别?.文件 !== 正面;
    let 产品: 装备识别结果;
    try {
      产品 = await this.识别装备照片(正面);
    } catch (错误) {
      if (过时了()) throw 错误;
      // 失败的那次不留着：“再识别”要真的再问。
      this.当前识别 = null;
      const 去向 = await 识别失败处理(this.相机.获得弹层宿主(), 错误);
      if (去向 === '重新拍') this.相机.重新取景('正面');
      if (去向 === '手动填写') this.相机.请求手动录入();
      if (去向 === '取消') this.相机.关闭();
      throw 错误;
    }
    const 成分 = 背面 && !过时了() ? await this.读背面(背面) : null;
    if (过时了()) return { 成功: false, 说明: '' };
    this.识别结果 = 成分?.length ? { ...产品, ingredients: 成分 } : 产品;
    // True only when a back photo was read and gave no ingredients. Without a back photo 成分 is
    // null, the comparison is false and the form does not jump to that field.
    this.要聚焦成分 = 成分?.length === 0;
    return { 成功: true, 说明: '' };
  }

  /** 背面读不出来，认好的正面照样留着：成分可以手填，也可以重拍背面。 */
  private async 读背面(背面: File): Promise<string[]> {
    try {
      return (await 读取成分表(背面, this.我)).ingredients;
    } catch (错误) {
      // A refused consent or a changed user has to stop the whole recognition; other failures
      // continue with an empty list.
      if (错误 instanceof AI同意被拒错误 || 是换了人(错误)) throw 错误;
      void 获得网页日志().warn('背面的成分表没读成', 错误);
      return [];
    }
  }

  private 借用确认界面(): 装备确认界面 {
    const 结果 = this.识别结果;
    if (!结果) throw new Error('缺少装备识别结果');
    const 表单 = 装备确认表单(结果, async (资料) => {
      // The promise is stored before it is awaited, so the photo cleanup can be handed the save
      // that is in progress.
      this.在存 = this.现场.保存(入库(this.产品id, { ...资料, imageUrl: 结果.image.url }), 资料);
      await this.在存;
      this.已保存 = true;
      void 记录漏斗事件(this.现场.用户id, 'gear_saved', { type: 资料.type });
    });
    this.表单 = 表单;
    表单.提示核对 = () => (this.要聚焦成分 ? 表单.聚焦成分() : 提示核对结果(this.相机.获得弹层宿主(), 表单.在用));
    return 表单;
  }

  private 丢掉照片(): void {
    const 收走 = ({ image }: 装备识别结果) => 不上架就收走照片(image.url, this.我.安静取得, this.在存);
    // A failed recognition has no picture to remove, so its rejection is swallowed here.
    if (!this.已保存) this.当前识别?.结果.then(收走, () => undefined);
  }

  private async 收尾(): Promise<string> {
    // Set before the first wait, so a recognition still running sees itself as outdated.
    this.已关闭 = true;
    // 还在存的那件要用这张照片。
    await this.表单?.存完();
    // Has to come after the wait above, because 已保存 is set only when the save succeeds and decides
    // whether the photo is kept.
    this.丢掉照片();
    return this.已保存 ? 翻译固定文案('装备已收好') : '';
  }
}
