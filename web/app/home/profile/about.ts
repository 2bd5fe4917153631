/*
 * Builds the about page and the ways to reach support. Company name, filing number, email and QR
 * address come from build settings, and a line or card whose setting is empty is left out. 打开关于页
 * shows its content at once and fills in the installed version when the device answers. 创建联系卡
 * chooses between 打开邮件 and 创建联系二维码 by language.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { version } from '../../../toolkit/contracts/identity';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 环境变量 } from '../../../toolkit/contracts/settings';
import { 获得应用信息 } from '../../../toolkit/request/app-info';
import { 双语 } from '../../../toolkit/texts/pair';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 创建卡片, 创建按钮 } from '../../shell/kit/controls';
import { 应用更新控制器 } from '../../shell/update/controller';
import { 创建卡头, 小字, 打开资料详情页 } from './kit';
import { 翻译固定文案 } from './texts';

const {
  VORBEL_COMPANY_NAME: 公司,
  VORBEL_FILING_NUMBER: 备案号,
  VORBEL_SUPPORT_EMAIL: 邮箱,
  VORBEL_SUPPORT_QR_URL: 客服地址,
} = 环境变量;

export function 打开关于页(根: ShadowRoot): void {
  const 写版本 = (版本: string) => 双语(`应用版本：${版本}`, `App version: ${版本}`);
  // Starts with the version built into the web code, so the line has text while the app
  // information loads; the answer or an error message then replaces it.
  const 版本行 = 小字(写版本(version));
  获得应用信息().then(
    ({ 版本 }) => 版本行.replaceChildren(写版本(版本)),
    () => 版本行.replaceChildren(翻译固定文案('应用版本：读取失败')),
  );
  // The click handler refers to the button inside its own initialiser. The written type spares
  // TypeScript a circular inference, and by the time of a click the constant is set.
  const 检查更新: HTMLButtonElement = 创建按钮(翻译固定文案('检查更新'), {
    种类: '次要',
    onclick: () =>
      以忙碌状态执行(
        检查更新,
        双语('正在检查…', 'Checking…'),
        () => new 应用更新控制器(根).启动(true),
        () => undefined,
      ),
  });
  打开资料详情页(根, 翻译固定文案('关于绒豆协议'), [
    创建卡片(
      [
        创建元素('img', { src: 素材地址('姿势', '招手'), alt: '', width: 120 }),
        版本行,
        检查更新,
        公司 && 小字(公司),
        备案号 &&
          小字(
            创建元素('a', {
              href: 'https://beian.miit.gov.cn/',
              target: '_blank',
              rel: 'noopener noreferrer',
              children: 备案号,
            }),
          ),
      ],
      { className: 'profile-centered' },
    ),
    创建卡片([
      创建卡头(翻译固定文案('健康内容来源')),
      小字(
        翻译固定文案(
          '中国居民膳食指南、国家药品监督管理局化妆品监管资料、中国皮肤清洁指南及世界卫生组织健康饮食资料。内容仅用于健康管理辅助，不替代医疗诊断。',
        ),
      ),
    ]),
  ]);
}

/**
 * Encoding keeps characters such as & inside the subject: "a b&c" becomes ?subject=a%20b%26c. A
 * missing or empty subject adds no query.
 */
export const 打开邮件 = (主题?: string): void =>
  location.assign(`mailto:${邮箱}${主题 ? `?subject=${encodeURIComponent(主题)}` : ''}`);

export function 创建联系二维码(): HTMLImageElement {
  // The image is returned without a source and gets it once the QR library has loaded. If the
  // library can't be loaded, the image removes itself and the text beside it remains.
  const 图 = 创建元素('img', { alt: 翻译固定文案('设置页联系扫码提示'), width: 168, height: 168 });
  import('qrcode-generator').then(
    ({ default: 造码 }) => {
      // Type 0 lets the library pick the smallest code size that fits the data; 'M' is the medium
      // error correction level.
      const 码 = 造码(0, 'M');
      码.addData(new URL(客服地址).href);
      码.make();
      // Each module is drawn 8 pixels wide, and the fixed 168 pixel box then scales the picture.
      图.src = 码.createDataURL(8);
    },
    () => 图.remove(),
  );
  return 图;
}

/** 联系方式是构建设置；没填就没有这张卡。 */
export function 创建联系卡(): HTMLElement | null {
  const 是英文 = 获得当前语言() === 'en-US';
  // Each language needs its own channel: en-US needs the email, the others the QR address. Having
  // just the other one still gives no card.
  if (!(是英文 ? 邮箱 : 客服地址)) return null;
  const 内容 = 是英文
    ? [
        小字(翻译固定文案('设置页邮件联系说明')),
        创建按钮(`Email ${邮箱}`, { 种类: '次要', 通栏: true, onclick: () => 打开邮件() }),
      ]
    : [小字(翻译固定文案('设置页联系扫码提示')), 创建联系二维码()];
  return 创建卡片([创建卡头(翻译固定文案('设置页联系客服')), 内容], { className: 'profile-centered' });
}
