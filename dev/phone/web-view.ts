/*
 * Replaces anchor click, input click and navigator.share so that the caller hears of downloads,
 * camera openings and shares.
 */
import { 在苹果上 } from './permissions';

/** 外壳里的网页视图不理会页面自己造出来的下载；系统的分享只有 iPhone 给网页用；安卓只给要 image/* 的打开相机。 */
export function 管下载分享和相机(发生: (什么: string, 文件名: string) => void): void {
  const { click } = HTMLAnchorElement.prototype;
  HTMLAnchorElement.prototype.click = function (this: HTMLAnchorElement) {
    // A blob download ends with the report; other links go on to the original click.
    if (this.download && this.href.startsWith('blob:')) 发生('丢掉下载', this.download);
    else click.call(this);
  };
  const 点输入框 = HTMLInputElement.prototype.click;
  HTMLInputElement.prototype.click = function (this: HTMLInputElement) {
    const 会拍 = 在苹果上() || this.accept.split(',').includes('image/*');
    if (this.hasAttribute('capture') && 会拍) 发生('打开相机', '');
    // The original click runs even after a camera report.
    点输入框.call(this);
  };
  const 分享 = async ({ files = [] }: ShareData) => 发生('分享', files.map(({ name }) => name).join());
  // Without 在苹果上() the property is undefined, so a check of its value finds no sharing.
  const value = 在苹果上() ? 分享 : undefined;
  Object.defineProperty(navigator, 'share', { configurable: true, value });
}
