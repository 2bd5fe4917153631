/*
 * Lets someone edit, preview, confirm and export a share card. Each edit goes through 改 into 草稿
 * and starts 更新, which withdraws the confirmation, redraws the canvas and turns it into the PNG
 * that both the preview and the export use. Ticking the box enables the save button. 保存后 then
 * stores the draft through 保存命令 before any export, and locks the card while it runs. 渲染序号 lets the
 * newest render win, and 关闭 raises it too, so late work cannot touch a closed card.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import { type 旅程内容, type 旅程记录, 标题最多字数 } from '../../../toolkit/contracts/api/journey';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 获得授权资源Blob地址 } from '../../../toolkit/request/authorized-images';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建分段 } from '../../shell/kit/segments';
import { 提示离开后没成 } from '../../shell/kit/toasts/short-toast';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 失败反馈, 成功反馈 } from '../../shell/native/haptics';
import { 在手机上 } from '../../shell/native/plugins';
import { 翻译固定文案 } from '../texts';
import { 创建勾选, 创建感受输入框 } from './blocks';
import { 卡宽, 卡高, 画分享卡 } from './card-drawing';
import { 加载分享卡资源, 取画笔, 载入图片 } from './card-resources';
import { 取候选句 } from './copy';
import { 旅程错误文字 } from './errors';
import { 拆清单 } from './rules';

const 载入照片 = async ({ photoUrl }: 旅程记录) =>
  photoUrl ? 载入图片(await 获得授权资源Blob地址(photoUrl, API管理器.获得token())) : null;

/** 刚按过保存的那一张也许还在下载。 */
const 放掉 = (地址: string) => void setTimeout(() => URL.revokeObjectURL(地址), 30_000);

/** 每改一处，都要对着新画好的卡重新确认，才能存成图片。 */
export class 旅程分享卡 {
  readonly 元素: HTMLElement;
  private readonly 起点: 旅程记录;
  private readonly 今天: 旅程记录;
  private readonly 时区: string;
  /** 答留下的是不是这一份；不是，这张卡已经换掉了。 */
  private readonly 保存命令: (内容: 旅程内容) => Promise<boolean>;
  private readonly 草稿: 旅程内容;
  private readonly 画布 = 创建元素('canvas', { width: 卡宽, height: 卡高 });
  /** 看到的正是要存的那一张。 */
  private readonly 预览 = 创建元素('img', {
    className: 'preview',
    width: 卡宽,
    height: 卡高,
    alt: 双语('分享卡预览', 'Your share card'),
  });
  private readonly 确认 = 创建勾选(
    双语('我确认这张卡中的文字和公开内容', 'These words and details are okay to share'),
    false,
    (勾了) => {
      // A tick alone does not enable the button while a save is running.
      this.保存.disabled = !勾了 || this.正在保存;
    },
  );
  private readonly 保存 = 创建按钮(双语('保存 Story 图片', 'Save Story image'), {
    大小: '大',
    disabled: true,
    onclick: () => void this.保存图片(),
  });
  private readonly 状态 = 创建元素('p', { role: 'status', className: 'error' });
  private readonly 编辑区域 = 块('journey-form', null);
  private 资源 = 加载分享卡资源();
  private 图片 = new Blob();
  private 渲染序号 = 0;
  private 正在保存 = false;
  private 已关闭 = false;

  constructor(
    起点: 旅程记录,
    今天: 旅程记录,
    时区: string,
    保存命令: (内容: 旅程内容) => Promise<boolean>,
    私留: () => void,
  ) {
    this.起点 = 起点;
    this.今天 = 今天;
    this.时区 = 时区;
    this.保存命令 = 保存命令;
    // A copy, so editing the card leaves the record it came from unchanged.
    this.草稿 = structuredClone(今天.content);
    const 缺照片 = !起点.photoUrl || !今天.photoUrl;
    // The photo layout needs both pictures; with either missing, a draft that had chosen it falls
    // back to story.
    if (缺照片 && this.草稿.template === 'photo') this.草稿.template = 'story';
    const 模板区域 = 创建分段<旅程内容['template']>(
      双语('版式', 'Layout'),
      [
        ['photo', 双语('照片', 'Photo'), 缺照片],
        ['story', 双语('故事', 'Story')],
        ['mood', 双语('心情', 'Mood')],
        ['list', 双语('清单', 'List')],
      ],
      this.草稿.template,
      (template) => {
        this.改({ template });
        // The list layout has different fields, so the form is rebuilt here. 改 itself does not
        // rebuild it, which keeps the focus in a box while someone types.
        this.渲染编辑();
        // 清单还是空的，先让人看到在哪儿写。
        if (template === 'list' && this.草稿.less.length + this.草稿.more.length === 0) 折叠.open = true;
      },
    );
    const 折叠 = 创建元素('details', {
      children: [
        创建元素('summary', {
          className: 'journey-section-title',
          children: 双语('编辑文字与公开内容', 'Edit words & what to show'),
        }),
        this.编辑区域,
      ],
    });
    const 只留给自己 = 创建按钮(翻译固定文案('只留给自己'), {
      种类: '安静',
      onclick: () => void this.保存后(async () => 私留),
    });
    this.元素 = 创建元素('section', {
      className: 'journey-form',
      children: [
        块('journey-form', [模板区域, this.预览, 折叠, this.确认.元素]),
        块('journey-foot', [this.保存, 只留给自己]),
        this.状态,
      ],
    });
    this.渲染编辑();
    void this.更新();
  }

  关闭(): void {
    this.已关闭 = true;
    // Makes a render still in progress see itself as outdated at its next check.
    this.渲染序号 += 1;
    放掉(this.预览.src);
  }

  private 改(改动: Partial<旅程内容>): void {
    Object.assign(this.草稿, 改动);
    void this.更新();
  }

  private 渲染编辑(): void {
    const { 草稿 } = this;
    const 是清单 = 草稿.template === 'list';
    const 清单 = (种类: 'less' | 'more', 标签: string) =>
      创建感受输入框(
        标签,
        草稿[种类].join('\n'),
        100,
        () => 取候选句(种类, 草稿.direction),
        (文字) => this.改({ [种类]: 拆清单(文字) }),
      );
    const 开关 = (字段: 'showWords' | 'showEnergy' | 'showDay', 文字: string) =>
      创建勾选(文字, 草稿[字段], (值) => this.改({ [字段]: 值 })).元素;
    this.编辑区域.replaceChildren(
      创建感受输入框(
        双语('卡片标题', 'Card title'),
        草稿.title,
        标题最多字数,
        () => 取候选句('after', 草稿.direction),
        (title) => this.改({ title }),
      ),
      ...(是清单
        ? [
            清单('less', 双语('少一点（每行一项，最多三项）', 'Less (one per line, up to three)')),
            清单('more', 双语('多一点（每行一项，最多三项）', 'More (one per line, up to three)')),
          ]
        : [开关('showWords', 双语('展示前后感受', 'Show then & now'))]),
      开关('showEnergy', 双语('展示自评精力', 'Show self-rated energy')),
      开关('showDay', 双语('展示天数', 'Show days')),
    );
  }

  private async 更新(): Promise<void> {
    // Compared again after the waits below. Two quick edits give, say, 4 and 5; run 4 then stops
    // without touching the preview.
    const 序号 = ++this.渲染序号;
    // Setting checked from code fires no change event, so the save button has to be disabled
    // separately on the next line.
    Object.assign(this.确认.方框, { checked: false, disabled: true });
    this.保存.disabled = true;
    try {
      const { 起点, 今天, 草稿, 时区 } = this;
      // 上一次没载进来，就趁这次改动再试。
      if (序号 > 1) this.资源 = this.资源.catch(加载分享卡资源);
      const 资源 = await this.资源;
      // Photos are fetched when the photo layout is first drawn, then kept on 资源 so later redraws
      // reuse them.
      if (草稿.template === 'photo' && !资源.afterPhoto)
        [资源.beforePhoto, 资源.afterPhoto] = await Promise.all([载入照片(起点), 载入照片(今天)]);
      if (序号 !== this.渲染序号) return;
      画分享卡(取画笔(this.画布), { 起点, 今天, 草稿, 时区, 资源 });
      const 图片 = await new Promise<Blob | null>((完成) => this.画布.toBlob(完成, 'image/png'));
      if (序号 !== this.渲染序号) return;
      if (!图片) throw new Error('PNG export failed');
      放掉(this.预览.src);
      this.图片 = 图片;
      this.预览.src = URL.createObjectURL(图片);
      const 清单空着 = 草稿.template === 'list' && 草稿.less.length + 草稿.more.length === 0;
      this.状态.textContent = 清单空着
        ? 双语('清单里先写上一项，就能保存。', 'Add one line to a list to save this card.')
        : '';
      // The box opens for ticking once the new picture is in place. With no item in either list it
      // stays disabled, and so does saving.
      this.确认.方框.disabled = 清单空着;
    } catch (错误) {
      if (序号 === this.渲染序号) this.说(旅程错误文字(错误));
    }
  }

  private 说(文字: string, 是好消息 = false): void {
    this.状态.textContent = 文字;
    this.状态.classList.toggle('good', 是好消息);
    this.状态.scrollIntoView({ block: 'nearest' });
  }

  private 保存图片(): Promise<void> {
    return this.保存后(async () => {
      const download = `mirvo-day-${this.今天.milestone}-${this.草稿.template}.png`;
      // 系统的分享只在她眼前开得了。
      if (在手机上() && this.已关闭)
        throw new Error(双语('请回到这张卡，再存一次图片。', 'Open the card and save the image again.'));
      // Returned rather than called, so sharing starts after the card is unlocked, and not at all
      // if it was closed meanwhile.
      if (在手机上()) return () => void this.交给手机(download);
      const href = URL.createObjectURL(this.图片);
      创建元素('a', { href, download }).click();
      放掉(href);
      return () => {
        this.说(
          双语(
            '已发起图片下载。可以从相册或文件添加到 Story。',
            'Download started. Add the image to your Story from Photos or Files.',
          ),
          true,
        );
        // An inert element cannot take focus, so this belongs in the last step, after 保存后 has
        // lifted the lock.
        this.保存.focus();
      };
    });
  }

  /** 外壳里的网页下载不了文件。 */
  private async 交给手机(文件名: string): Promise<void> {
    this.保存.focus();
    try {
      await navigator.share({ files: [new File([this.图片], 文件名, { type: 'image/png' })] });
    } catch (错误) {
      // 安卓没有系统的分享；网慢时，离按下的那一刻太久，iPhone 也不肯。
      if (!是中止错误(错误) && !this.已关闭) this.摆出整张();
    }
  }

  private 摆出整张(): void {
    const 层 = 创建元素('section', {
      className: 'journey-whole',
      ariaLabel: this.预览.alt,
      children: [
        创建元素('img', { src: this.预览.src, alt: this.预览.alt }),
        创建元素('p', {
          children: 双语('截一张屏，它就留在相册里了。', 'Take a screenshot to keep it in your photos.'),
        }),
        创建按钮(翻译固定文案('返回'), { 种类: '次要', onclick: () => 关闭交互层(层) }),
      ],
    });
    打开交互层(this.元素.getRootNode() as ShadowRoot, 层, 层, 'detail');
  }

  /** 先存下这次回顾，再做 `然后`，最后走它答的那一步。 */
  private async 保存后(然后: () => Promise<() => void>): Promise<void> {
    if (this.正在保存) return;
    // inert blocks input to the whole card, so the draft and the picture cannot be changed by hand
    // while they are being stored.
    this.正在保存 = this.元素.inert = this.保存.disabled = true;
    let 最后: () => void;
    try {
      // A false answer means this card has been replaced, so it returns with the lock still on.
      if (!(await this.保存命令(structuredClone(this.草稿)))) return;
      最后 = await 然后();
      成功反馈();
    } catch (错误) {
      const 原因 = 是中止错误(错误) ? '' : 旅程错误文字(错误);
      if (原因) 失败反馈();
      if (原因 && this.已关闭) return 提示离开后没成(双语('保存分享卡', 'Save the share card'), 原因);
      // An abort gives an empty reason, which just clears the status line.
      最后 = () => this.说(原因);
    }
    this.正在保存 = this.元素.inert = false;
    // The tick still holds if nothing was redrawn, so the same card can be saved again without
    // confirming anew.
    this.保存.disabled = !this.确认.方框.checked;
    if (!this.已关闭) 最后();
  }
}
