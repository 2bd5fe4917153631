/*
 * Asks where a person heard about the app and keeps the answer on the device first, uploading it
 * in the background. Both the next and the skip button go through one submit function, so a page
 * saves at most once. Saving failures are logged and swallowed, which means the person moves on
 * regardless.
 */
import type { 来源选项们 } from '../../../toolkit/contracts/account';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语, 选择语言文案 } from '../../../toolkit/texts/pair';
import { 记录漏斗事件 } from '../../shell/analytics/funnel';
import { 吉祥物姿势图 } from '../../shell/kit/guided-page';
import { 读取店面国家 } from '../../shell/native/storefront';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 保存来源问卷答案, 补传来源问卷答案, 读取来源问卷答案 } from '../../shell/session/signup-source';
import { 块, 宽按钮 } from '../skin/controls';
import { 创建单选, 创建填空, type 步骤结局, 问一页 } from './parts';

type 来源 = (typeof 来源选项们)[number];

/** 每次打乱，排在前面的才不会占便宜；“其他”总在最后。 */
function 列出选项(): [来源, string][] {
  const 剩下 = 选择语言文案<[来源, string][]>(
    () => [
      ['xiaohongshu', '小红书'],
      ['douyin', '抖音'],
      ['wechat', '微信'],
      ['friend', '朋友推荐'],
      ['app_store_search', '应用商店搜索'],
      ['creator', '博主推荐'],
    ],
    () => [
      ['tiktok', 'TikTok'],
      ['instagram', 'Instagram'],
      ['youtube', 'YouTube'],
      ['pinterest', 'Pinterest'],
      ['friend', 'A friend'],
      ['app_store_search', 'App store search'],
      ['creator', 'A creator'],
    ],
  );
  const 排好: [来源, string][] = [];
  // Moves one random remaining entry at a time, so each appears exactly once. With six left, a
  // draw of 0.99 gives index 5, the last one.
  while (剩下.length > 0) 排好.push(...剩下.splice(Math.floor(Math.random() * 剩下.length), 1));
  return [...排好, ['other', 双语('其他', 'Other')]];
}

/** 从不失败，也不让人等上传：答案先留在本机，没传上去的下次进应用时补。 */
async function 保存答案(用户id: string, option: 来源, 文字: string): Promise<void> {
  const 记日志 = (错误: unknown) => void 获得网页日志().warn('保存来源问卷答案失败', 错误);
  try {
    if (option !== 'skipped') void 记录漏斗事件(用户id, 'signup_source_answered');
    // Text typed before switching to another option is dropped; it counts only for "other".
    const otherText = option === 'other' ? 文字.trim().slice(0, 200) : '';
    const storeCountry = await 读取店面国家();
    保存来源问卷答案(用户id, {
      option,
      otherText,
      language: 获得当前语言(),
      storeCountry,
      answeredAt: Date.now(),
      uploaded: false,
    });
    // The account may have changed while the store country was being read, so the upload starts
    // only if the same user is still signed in. It isn't awaited, so the surrounding try can't
    // catch its failure and it needs its own catch.
    if (获得当前用户id() === 用户id) 补传来源问卷答案(用户id, false).catch(记日志);
  } catch (错误) {
    记日志(错误);
  }
}

export function 来源问卷页(容器: HTMLElement, 用户id: string, 可返回: boolean): Promise<步骤结局> {
  const 答过 = 读取来源问卷答案(用户id);
  let 选了: 来源 | undefined = 答过?.option;
  const 在哪里 = 双语('在哪里呢？（可不填）', 'Where was it? (optional)');
  // Nothing to do on input: the text is read from the field at submit time.
  const 其他 = 创建填空(在哪里, 答过?.otherText ?? '', 200, () => undefined);
  其他.行.hidden = 选了 !== 'other';
  void 记录漏斗事件(用户id, 'signup_source_shown');
  return new Promise((答复) => {
    let 提交过: Promise<void> | undefined;
    const 提交 = (option: 来源) => {
      // Keeps the first promise, so pressing both buttons in quick succession saves only the first
      // choice and both wait for it.
      提交过 ??= 保存答案(用户id, option, 其他.输入.value);
      return 提交过;
    };
    void 问一页(容器, 可返回, {
      步骤: 2,
      留空进度: !可返回,
      标题: 双语('你从哪里知道我的？', 'How did you find me?'),
      姿势: 吉祥物姿势图.歪头,
      气泡: 双语('好奇问一句，我们是怎么遇见的？', 'Just curious: how did we meet?'),
      卡内容: 块(
        'skin-stack',
        块(
          'meet-grid',
          创建单选(列出选项(), 选了, (值) => {
            选了 = 值;
            其他.行.hidden = 值 !== 'other';
          }),
        ),
        其他.行,
        宽按钮(翻译固定文案('跳过'), () => 提交('skipped').then(() => 答复('next')), { 种类: '安静' }),
      ),
      答好了: () => 选了 !== undefined,
      保存: () => 提交(选了 ?? 'skipped'),
    }).then(答复);
  });
}
