import { 读取手机 } from './state';

/** 外壳里的网页视图不理会页面自己造出来的下载；系统的分享只有 iPhone 给网页用。 */
export function 管下载和分享(发生: (什么: string, 文件名: string) => void): void {
  const { click } = HTMLAnchorElement.prototype;
  HTMLAnchorElement.prototype.click = function (this: HTMLAnchorElement) {
    if (this.download && this.href.startsWith('blob:')) 发生('丢掉下载', this.download);
    else click.call(this);
  };
  const 分享 = async ({ files = [] }: ShareData) => 发生('分享', files.map(({ name }) => name).join());
  const value = 读取手机().平台 === 'ios' ? 分享 : undefined;
  Object.defineProperty(navigator, 'share', { configurable: true, value });
}
