/*
 * Walks through a sign-in by code, uploads a sample picture with the new token and shows it again.
 * The phone step must come first, because it yields the id that the sign-in needs. That id is kept
 * between the two presses; the token and the file path live only inside one sign-in run. The
 * picture is fetched with and without the token, to show the difference.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 主要按钮, 普通按钮 } from '../../../toolkit/buttons';
import { 创建卡片失败状态, 创建卡片空状态 } from '../../../toolkit/card-state';
import { 普通输入框 } from '../../../toolkit/form/inputs';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 获得授权资源Blob地址 } from '../../../toolkit/request/authorized-images';
import { 翻译错误码 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建竖排 } from '../layout';
import { 上传示例图片, 用验证码登录, 要验证码 } from './requests';

const 一行: 样式 = { display: 'grid', gridTemplateColumns: 'minmax(0, 1fr) auto', gap: 'var(--间距-2)' };
const 占满: 样式 = { width: '100%' };
const 相框: 样式 = { display: 'grid', alignItems: 'center', minHeight: '96px' };
const 图和说明: 样式 = { display: 'flex', alignItems: 'center', gap: 'var(--间距-3)', margin: '0' };

async function 创建照片(token: string, 路径: string): Promise<HTMLElement> {
  // The second fetch is there for its status alone. fetch resolves for error statuses as well, so
  // a refusal lands in the caption and does not count as a failure.
  const [src, 不带令牌] = await Promise.all([获得授权资源Blob地址(路径, token), fetch(路径)]);
  const 说明 = 双语(
    `带着令牌取到了；不带令牌，同一个地址答 ${不带令牌.status}。`,
    `Fetched with the token. Without it, the same address answers ${不带令牌.status}.`,
  );
  return 创建元素('figure', {
    style: 图和说明,
    children: [
      创建元素('img', { src, alt: 双语('自己的照片', 'Your own picture'), width: 96, height: 96 }),
      创建元素('figcaption', { children: 说明 }),
    ],
  });
}

/** 用验证码登录，传一张图，再凭令牌取回来。 */
export function 创建登录与照片(): HTMLElement {
  const 手机号 = new 普通输入框({ 值: '13800000009', 类型: 'tel', 可访问名称: 双语('手机号', 'Phone number') });
  const 验证码 = new 普通输入框({ 占位符: 双语('验证码', 'Code'), 可访问名称: 双语('验证码', 'Code') });
  const 位置 = 创建元素('div', {
    style: 相框,
    children: 创建卡片空状态(双语('登录后才看得到照片', 'Sign in to see the picture')),
  });
  // Undefined until a code has been requested, and again after a sign-in, so each id serves one
  // successful sign-in.
  let 编号: string | undefined;
  const 提醒 = (原因: string) => void 警告提示(翻译错误码(原因));

  const 发送 = async () => {
    // A leading 1 and ten more digits, eleven in all; spaces or a country prefix are turned down
    // before anything is sent.
    if (!/^1\d{10}$/.test(手机号.获得值())) return 提醒('请输入正确的 11 位手机号。');
    const { verificationId, testCode = '' } = await 要验证码(手机号.获得值());
    编号 = verificationId;
    // Without a testCode this empties the field, and the code has to be typed in.
    验证码.设置值(testCode);
  };
  const 登录 = async () => {
    if (编号 === undefined) return 提醒('请先获取短信验证码。');
    if (!/^\d{6}$/.test(验证码.获得值())) return 提醒('请输入正确的 6 位验证码。');
    const token = await 用验证码登录(手机号.获得值(), 编号, 验证码.获得值());
    // Cleared before the upload, so if that fails, the next attempt needs a new code.
    编号 = undefined;
    验证码.设置值('');
    const 路径 = await 上传示例图片(token);
    // 显示 and 失败状态 refer to each other. This works because 显示 first runs after both exist. A retry
    // uses the same token and path, without a new sign-in or upload.
    const 显示 = async () => {
      位置.replaceChildren(await 创建照片(token, 路径).catch(() => 失败状态));
    };
    const 失败状态 = 创建卡片失败状态(undefined, 显示);
    await 显示();
  };

  return 创建竖排([
    创建元素('div', {
      style: 一行,
      children: [
        手机号,
        new 普通按钮({ 文本: 双语('获取验证码', 'Get a code'), 点击处理函数: 发送, 元素样式: 占满 }),
        验证码,
        new 主要按钮({ 文本: 双语('验证并登录', 'Sign in'), 点击处理函数: 登录, 元素样式: 占满 }),
      ],
    }),
    位置,
  ]);
}
