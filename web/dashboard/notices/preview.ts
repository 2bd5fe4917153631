/*
 * Draws an announcement as it would look on a phone, in Chinese or English. The owner calls 更新
 * with the current text, and each call rebuilds the whole preview in the language last chosen
 * here.
 */
import { 创建元素 } from '../../toolkit/base';
import { type 公告文案, 选择公告文案 } from '../../toolkit/contracts/announcement';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建数据面板, 创建说明行 } from '../kit/blocks';
import { 创建分段选择, 块, 字, 换内容, 粗体 } from '../kit/controls';
import { 公告时间 } from './shared';

export class 公告手机预览 {
  readonly 根元素 = 创建元素('aside', { className: 'notice-preview ds-stack' });
  private 语言: 'zh' | 'en' = 'zh';

  更新(文案: 公告文案): void {
    const 英文 = this.语言 === 'en';
    const 两种 = [
      { 值: 'zh', 名称: '中文', 读作: 双语('预览中文版', 'Preview Chinese version') },
      { 值: 'en', 名称: 'English', 读作: 双语('预览英文版', 'Preview English version') },
    ] as const;
    // Switching redraws with the text of the latest 更新, and 语言 outlives later updates.
    const 切换 = 创建分段选择(两种, this.语言, (语言) => {
      this.语言 = 语言;
      this.更新(文案);
    });
    // The time shown is the moment of drawing, not a publish time.
    const 卡片 = 创建数据面板({ 标题: 选择公告文案(文案.titleZh, 文案.titleEn, 英文) }, [
      字('ds-sub', 公告时间(new Date().toISOString())),
      块('', 选择公告文案(文案.bodyZh, 文案.bodyEn, 英文)),
      创建元素('div', { className: 'ds-btn primary', 'aria-hidden': true, children: 英文 ? 'Got it' : '我知道了' }),
    ]);
    // Spaces alone count as empty: a filled English title with a blank body still brings up the
    // note.
    const 没填完 = 英文 && !(文案.titleEn.trim() && 文案.bodyEn.trim());
    换内容(
      this.根元素,
      块('ds-between', 创建元素('h3', { children: 双语('手机预览', 'Phone preview') }), 切换),
      创建元素('div', {
        className: 'notice-phone',
        lang: 英文 ? 'en-US' : 'zh-CN',
        children: [字('', '10:00'), 粗体(英文 ? 'Announcements' : '系统公告'), 卡片],
      }),
      没填完 &&
        创建说明行(
          双语(
            '英文内容没填完整，英文界面的用户会看到对应的中文内容。',
            'The English text is incomplete. English-language users will see the Chinese text for the empty parts.',
          ),
        ),
    );
  }
}
