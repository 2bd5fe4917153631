/*
 * Shows a meal's photos beside the camera button and carries new ones from the camera into the
 * meal. The camera calls 识别命令, which puts up previews, waits for the panel to recognise the photos
 * and passes the stored addresses to 加入餐照. 更新 later draws the meal's list and hands each finished
 * preview to its thumbnail by address.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 错误提示 } from '../../../toolkit/overlay/toast';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 获得当前用户id } from '../../shell/session/current-user';
import type { 确认界面, 识别结局 } from '../camera/options';
import { 餐次名称 } from '../meals';
import { 翻译固定文案, 翻译项目词条 } from '../texts';
import { 一次拍照, 认出几项 } from './candidates';
import type { 面板环境 } from './context';
import type { 一批照片的结果 } from './photo-batches';
import { 加入餐照 } from './photo-list';
import { 上传中缩略图, type 上传预览, 餐照缩略图 } from './thumbnail';

export type 面板句柄 = {
  识别照片(照片们: File[], 这一次: 一次拍照): Promise<一批照片的结果>;
  借用确认界面(): 确认界面;
  显示手动输入(): void;
  聚焦已记录(): void;
  /** 正在解析：清单这时不能借出去。 */
  正忙(): boolean;
};

/** 一餐存下的照片，和通向相机的按钮。 */
export class 餐照条 {
  readonly 根: HTMLElement;
  private readonly 环境: 面板环境;
  private readonly 面板: 面板句柄;
  private readonly 一排 = 块('meal-photos');
  private readonly 添加按钮: HTMLButtonElement;
  private readonly 断网说明 = 创建元素('p', {
    className: 'diet-message',
    children: 翻译固定文案('餐照上传和AI识别需要联网，当前可以手动记录食物。'),
  });
  private readonly 传完的 = new Map<string, 上传预览>();
  /**
   * Read once when the strip is built, so photos finishing after a change of login are still filed
   * under the person who opened the panel.
   */
  private readonly 谁的 = 获得当前用户id() ?? '';
  /**
   * Null differs from the empty string that an empty list joins to, so the first 更新 draws even
   * without photos.
   */
  private 画着的: string | null = null;
  private 相机开着 = false;

  constructor(环境: 面板环境, 面板: 面板句柄, 旁边: HTMLElement) {
    const { 教学 } = 环境;
    this.环境 = 环境;
    this.面板 = 面板;
    this.添加按钮 = 创建元素('button', {
      className: 'meal-tool meal-photo-add',
      onclick: async () => {
        轻触反馈();
        // Leaving the tutorial takes time and the button may be gone by then, so it must still be
        // in the page before the camera opens.
        if (!教学 || ((await 教学.操作前退场()) && this.添加按钮.isConnected)) await this.打开相机();
      },
    });
    this.一排.append(this.添加按钮, 旁边);
    this.根 = 块('meal-strip', this.一排, this.断网说明);
    this.跟上网络();
    教学?.注册拍照入口(this.添加按钮);
  }

  跟上网络(): void {
    const { 离线 } = this.环境;
    this.断网说明.hidden = !离线;
    this.添加按钮.disabled = 离线;
    this.添加按钮.ariaLabel = 翻译固定文案(离线 ? '需联网' : '拍照');
    this.添加按钮.textContent = 翻译固定文案(离线 ? '需联网' : '＋\n拍照');
  }

  更新(照片们: readonly string[]): void {
    // The joined addresses serve as a fingerprint: an unchanged list, in the same order, leaves
    // the existing thumbnails alone.
    if (照片们.join() === this.画着的) return;
    this.画着的 = 照片们.join();
    // Disabled thumbnails are spared, because uploads in progress belong to 识别命令, which removes
    // them itself.
    for (const 旧的 of this.一排.querySelectorAll('.meal-thumb:enabled')) 旧的.remove();
    this.一排.prepend(...照片们.map((地址, 序) => 餐照缩略图(this.环境, 序, 地址, this.传完的.get(地址))));
  }

  async 打开相机(拍完回宠物页 = false): Promise<void> {
    const { 日期, 餐次, 离线, 教学, 宿主, 去小窝 } = this.环境;
    if (离线 || this.相机开着 || this.面板.正忙()) return;
    // Set before the import is awaited, so a second tap while the module loads cannot open another
    // camera.
    this.相机开着 = true;
    // A failed load shows a message and yields undefined, which the next check treats like a strip
    // that has left the page.
    const 模块 = await import('../camera/food-camera').catch(() => void 错误提示(翻译项目词条('页面加载失败说明')));
    if (!模块 || !this.根.isConnected) {
      this.相机开着 = false;
      return;
    }
    教学?.进入拍照();
    // One object per opening, shared by all recognition calls from this camera, so a retry works
    // on the same capture.
    const 这一次 = new 一次拍照();
    const 相机 = new 模块.食物相机({
      日期,
      餐次名称: 餐次名称(餐次),
      教学,
      识别命令: (照片们) => this.识别命令(照片们, 这一次),
      借用确认界面: () => this.面板.借用确认界面(),
    });
    let 存过 = false;
    相机.监听发出事件('手动录入', () => this.面板.显示手动输入());
    相机.监听发出事件('已保存', () => {
      存过 = true;
    });
    // Moving focus or returning to the pet page waits for closing, and happens only if something
    // was saved.
    相机.监听发出事件('已关闭', () => {
      this.相机开着 = false;
      if (存过) this.面板.聚焦已记录();
      if (存过 && 拍完回宠物页) 去小窝();
    });
    相机.打开(宿主);
    // If opening did not leave the camera in the page, the flag drops back to false and the button
    // keeps working.
    this.相机开着 = 相机.isConnected;
  }

  /** 照片一存下就属于这一餐，认没认出食物都一样。 */
  private async 识别命令(照片们: File[], 这一次: 一次拍照): Promise<识别结局> {
    const 预览们 = new Map(照片们.map((照片) => [照片, 上传中缩略图(照片)]));
    this.添加按钮.before(...[...预览们.values()].map(({ 按钮 }) => 按钮));
    try {
      const { 结果组, 食物数, 失败说明 } = await this.面板.识别照片(照片们, 这一次);
      // In practice mode no photo is added to the meal, but the food count is still reported to
      // the camera.
      const 存下的 = this.环境.练习 ? [] : 结果组;
      for (const { 文件, 原文件 } of 存下的) this.传完的.set(文件.url, 预览们.get(原文件) as 上传预览);
      // Not awaited, so confirming the foods does not wait for the meal to be written; the
      // function catches its own errors.
      void 加入餐照(
        this.环境,
        this.谁的,
        存下的.map(({ 文件 }) => 文件.url),
      );
      return { 成功: 食物数 > 0, 说明: 失败说明 ?? 认出几项(食物数) };
    } finally {
      // Runs after success and failure alike. Only previews still disabled are removed; one that
      // has been enabled stays.
      for (const { 按钮 } of 预览们.values()) if (按钮.disabled) 按钮.remove();
    }
  }
}
