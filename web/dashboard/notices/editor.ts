/*
 * Runs the drawer in which an announcement is written, saved and published, with a second layer
 * for the publish confirmation. Opening goes through 摆好, which resets the state, and requests go
 * through 等回答, which locks the form and drops answers that belong to an earlier opening by
 * comparing 请求序号. Publishing saves first and then asks, showing the count the server reports. A
 * new announcement whose save got no answer is kept in 没回音的 and looked up among the drafts before
 * it is sent again. Unsaved text is stored when the page is hidden and can be resumed with 接着写.
 */
import { 创建元素 } from '../../toolkit/base';
import {
  type 公告候选用户,
  type 公告受众,
  type 公告文案,
  公告标题中文上限,
  公告标题英文上限,
  公告正文中文上限,
  公告正文英文上限,
  type 公告状态,
} from '../../toolkit/contracts/announcement';
import {
  保存公告契约,
  公告收件人契约,
  发布公告契约,
  后台公告列表契约,
  后台公告详情契约,
} from '../../toolkit/contracts/api/dashboard-notices';
import { 显示确认对话框 } from '../../toolkit/dialogs';
import { type 浮层句柄, 浮层管理器 } from '../../toolkit/overlay/manager';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建说明行, 创建面板网格 } from '../kit/blocks';
import { 创建按钮, 块, 字, 换内容, 每页条数, 状态行, 粗体 } from '../kit/controls';
import { 人数单位 } from '../kit/formats';
import { 翻译固定文案 } from '../texts';
import { 公告用户选择器 } from './picker';
import { 公告手机预览 } from './preview';
import { type 公告结果, 公告请求, 范围文案 } from './shared';
import { 不留公告, type 没存下的公告, 留下公告 } from './unsaved';

const 名单每页 = 200;
const 名单上限 = 5000;
const 空文案: 公告文案 = { titleZh: '', bodyZh: '', titleEn: '', bodyEn: '' };
const 文案键们 = Object.keys(空文案) as (keyof 公告文案)[];
type 填写 = 公告文案 & { status: 公告状态; audience: 公告受众 };

function 公告文案字段(名称: string, 多行: boolean, 上限: number, 必填: boolean, 当输入: () => void) {
  const 计数 = 字('');
  const 输入 = 多行 ? 创建元素('textarea', { rows: 5 }) : 创建元素('input', { type: 'text' });
  const 设置 = (文字: string) => {
    // From oninput the text already matches, so just the counter is rewritten. length counts
    // UTF-16 units as maxLength does, so a single emoji usually takes two or more of the limit.
    if (输入.value !== 文字) 输入.value = 文字;
    计数.textContent = `${文字.length} / ${上限}`;
  };
  输入.maxLength = 上限;
  输入.ariaLabel = 名称;
  输入.oninput = () => {
    设置(输入.value);
    当输入();
  };
  const 容器 = 创建元素('label', {
    className: 'notice-field',
    children: [字('ds-label ds-between', 必填 ? `${名称} *` : 名称, 计数), 输入],
  });
  return { 容器, 输入, 设置 };
}

const 没回音说明 = () =>
  双语(
    '没等到回答，还不知道存下没有。再按一次会先去看，不会存成两份。',
    'No answer came, so it may or may not be saved. Press again: we look first, so there won’t be two copies.',
  );

/** 盖住整页的一层；留在原处，才用得上后台的样式。 */
class 模态层 {
  readonly 根元素 = 创建元素('div', { className: 'notice-layer', hidden: true });
  private 句柄: 浮层句柄 | undefined;

  打开(内容元素: HTMLElement, 请求关闭: () => void | Promise<void>): void {
    // An open layer keeps its content and handle, so opening the drawer for another announcement
    // while it is up changes the form in place. The confirmation has to be closed first, which 摆好
    // does.
    if (this.句柄) return;
    const { 根元素 } = this;
    根元素.replaceChildren(内容元素);
    根元素.hidden = false;
    this.句柄 = 浮层管理器.打开({
      根元素,
      内容元素,
      挂载方式: '原位弹出层',
      模态: true,
      允许Escape关闭: true,
      外部关闭: '不关闭',
      请求关闭,
    });
  }

  关闭(): void {
    void this.句柄?.关闭();
    this.句柄 = undefined;
    this.根元素.hidden = true;
  }
}

export class 公告编辑抽屉 {
  private id: string | null = null;
  private 状态: 公告状态 = 'draft';
  private 有改动 = false;
  private 保存过 = false;
  private 忙碌 = false;
  private 请求序号 = 0;
  /** 上一个请求没等到回答。 */
  private 没等到 = false;
  /** 新公告送出去、还没听到回答的那一份。 */
  private 没回音的: 公告文案 | undefined;
  private readonly 关闭回调: (改过: boolean) => unknown;

  /**
   * Stays above 字段 and 选择器: field initializers run from top to bottom and hand this function over,
   * so further down it would still be undefined for them. 预览 and 错误栏 are looked up when it runs,
   * not here.
   */
  private readonly 内容变化 = (): void => {
    this.有改动 = true;
    this.错误栏.说('');
    this.预览.更新(this.读取文案());
  };
  private readonly 字段 = {
    titleZh: 公告文案字段(双语('中文标题', 'Chinese title'), false, 公告标题中文上限, true, this.内容变化),
    titleEn: 公告文案字段(双语('英文标题', 'English title'), false, 公告标题英文上限, false, this.内容变化),
    bodyZh: 公告文案字段(双语('中文正文', 'Chinese body'), true, 公告正文中文上限, true, this.内容变化),
    bodyEn: 公告文案字段(双语('英文正文', 'English body'), true, 公告正文英文上限, false, this.内容变化),
  };
  private readonly 范围单选 = { all: this.创建单选(), selected: this.创建单选() };
  private readonly 范围说明 = 创建说明行('');
  private readonly 选择器 = new 公告用户选择器(this.内容变化);
  private readonly 预览 = new 公告手机预览();
  private readonly 错误栏 = new 状态行();
  private readonly 标题栏 = 创建元素('h2');
  private readonly 保存按钮 = 创建按钮('', async () => (await this.保存(false)) && this.关闭(true));
  private readonly 发布按钮 = 创建按钮(双语('发布', 'Publish'), () => this.发布(), { 样式: '主要' });
  private readonly 编辑区 = 块(
    'ds-stack',
    创建面板网格('', [
      块('ds-stack', this.字段.titleZh.容器, this.字段.bodyZh.容器),
      块('ds-stack', this.字段.titleEn.容器, this.字段.bodyEn.容器),
    ]),
    创建元素('div', {
      className: 'ds-fields',
      role: 'radiogroup',
      'aria-label': 双语('发送范围', 'Audience'),
      children: [
        粗体(双语('发送范围', 'Audience')),
        (['all', 'selected'] as const).map((范围) =>
          创建元素('label', { className: 'ds-row', children: [this.范围单选[范围], 范围文案(范围)] }),
        ),
      ],
    }),
    this.范围说明,
    this.选择器.根元素,
  );
  private readonly 面板 = 创建元素('section', {
    className: 'notice-drawer',
    role: 'dialog',
    'aria-modal': true,
    children: [
      块(
        'notice-bar ds-row',
        this.标题栏,
        块(
          'ds-end',
          创建按钮(翻译固定文案('关闭'), () => this.请求关闭()),
        ),
      ),
      块('notice-body', this.编辑区, this.预览.根元素),
      块('notice-bar ds-row', this.错误栏.根元素, 块('ds-row ds-end', this.保存按钮, this.发布按钮)),
    ],
  });
  private readonly 抽屉层 = new 模态层();
  private readonly 弹窗层 = new 模态层();
  readonly 根元素 = 块('', this.抽屉层.根元素, this.弹窗层.根元素);

  constructor(关闭回调: (改过: boolean) => unknown) {
    this.关闭回调 = 关闭回调;
  }

  async 打开(目标?: { id: string; status: 公告状态 }): Promise<void> {
    this.摆好(目标?.id ?? null, { ...空文案, status: 目标?.status ?? 'draft', audience: 'all' }, []);
    const 序号 = this.请求序号;
    if (!目标 || (await this.载入已有(目标.id)) || 序号 !== this.请求序号) return;
    // 没读出来的不是空的：这时写了、存了，会把原来的盖掉。
    this.保存按钮.disabled = this.发布按钮.disabled = this.编辑区.inert = true;
  }

  接着写({ id, copy, audience, status, users, 没回音的 }: 没存下的公告): void {
    this.摆好(id, { ...copy, audience, status }, users);
    // After 摆好, which clears both fields. Marked as changed so that leaving once more stores the
    // text again and closing asks first.
    this.有改动 = true;
    this.没回音的 = 没回音的;
    this.错误栏.说(
      没回音的
        ? 没回音说明()
        : 双语('离开前写的都在这里，还没有保存。', 'Everything you wrote before leaving is here. It is not saved yet.'),
    );
  }

  销毁(): void {
    removeEventListener('pagehide', this.留下);
    this.请求序号 += 1;
    this.选择器.取消请求();
    this.弹窗层.关闭();
    this.抽屉层.关闭();
  }

  async 请求关闭(): Promise<void> {
    if (this.忙碌) return;
    const 放弃 = () =>
      显示确认对话框(双语('放弃未保存的修改？', 'Discard unsaved changes?'), undefined, {
        确定文本: 双语('放弃', 'Discard'),
        危险: true,
      });
    // 保存过 matters when a publish failed after its save had worked: nothing is unsaved, yet the
    // caller must hear that the data changed.
    if (!this.有改动 || (await 放弃())) this.关闭(this.保存过);
  }

  /**
   * One arrow function per instance, so removeEventListener gets the same reference, and 摆好
   * running twice does not register it twice.
   */
  private readonly 留下 = (): void => {
    if (!this.有改动) return;
    const audience = this.范围单选.selected.checked ? 'selected' : 'all';
    const [copy, users] = [this.读取文案(), this.选择器.已选用户()];
    留下公告({ id: this.id, status: this.状态, audience, copy, users, 没回音的: this.没回音的 });
  };

  private 摆好(id: string | null, 公告: 填写, 名单: 公告候选用户[]): void {
    this.请求序号 += 1;
    this.id = id;
    this.有改动 = this.保存过 = false;
    this.没回音的 = undefined;
    // An answer dropped as stale returns before its own unlock, so a request still running from
    // the last opening would otherwise leave the form locked.
    this.设置忙碌(false);
    this.弹窗层.关闭();
    this.错误栏.说('');
    this.选择器.载入已选(名单);
    this.填入(公告);
    this.标题栏.textContent = this.面板.ariaLabel =
      id === null ? 双语('新建系统公告', 'New announcement') : 双语('编辑系统公告', 'Edit announcement');
    this.抽屉层.打开(this.面板, () => this.请求关闭());
    addEventListener('pagehide', this.留下);
  }

  private 关闭(改过: boolean): void {
    不留公告();
    this.销毁();
    this.关闭回调(改过);
  }

  private 创建单选(): HTMLInputElement {
    const onchange = () => {
      this.同步范围区();
      this.内容变化();
    };
    return 创建元素('input', { type: 'radio', name: 'notice-audience', onchange });
  }

  /** 每个请求都走这里：等的时候不能改；抽屉关过或重开过，回答就不再属于眼前这一条。 */
  private async 等回答<数据>(请求: Promise<公告结果<数据>>): Promise<数据 | undefined> {
    const 序号 = this.请求序号;
    this.错误栏.说('');
    this.设置忙碌(true);
    this.没等到 = false;
    const 结果 = await 请求;
    if (序号 !== this.请求序号) return undefined;
    this.没等到 = !结果.成功 && 结果.没回音;
    this.设置忙碌(false);
    if (结果.成功) return 结果.数据;
    this.错误栏.说(结果.消息, true);
    return undefined;
  }

  private async 载入已有(id: string): Promise<boolean> {
    const 公告 = await this.等回答(公告请求(后台公告详情契约, { id }));
    if (!公告) return false;
    this.填入(公告);
    // The list is read for drafts to selected users alone; once published, the audience is fixed
    // and 保存 sends no ids.
    return 公告.status !== 'draft' || 公告.audience !== 'selected' || this.载入名单(id);
  }

  private async 载入名单(id: string): Promise<boolean> {
    const 名单: 公告候选用户[] = [];
    for (let page = 1; ; page += 1) {
      const 这页 = await this.等回答(公告请求(公告收件人契约, { id, filter: 'all', search: '', page, size: 名单每页 }));
      if (!这页) return false;
      名单.push(...这页.items);
      // With 450 matched the list grows to 200, 400 and 450, then it stops. The empty-page check
      // ends the loop when fewer rows arrive than matched promised.
      if (这页.items.length === 0 || 名单.length >= 这页.matched) break;
    }
    // Handed over once complete: saving sends the full list of ids, so a half-read one could cut
    // recipients off.
    this.选择器.载入已选(名单);
    return true;
  }

  private 填入(公告: 填写): void {
    this.状态 = 公告.status;
    for (const 键 of 文案键们) this.字段[键].设置(公告[键]);
    for (const [范围, 单选] of Object.entries(this.范围单选)) 单选.checked = 范围 === 公告.audience;
    this.保存按钮.textContent = this.是草稿() ? 双语('保存草稿', 'Save draft') : 翻译固定文案('保存修改');
    this.保存按钮.classList.toggle('primary', !this.是草稿());
    this.发布按钮.hidden = !this.是草稿();
    this.同步范围区();
    this.预览.更新(this.读取文案());
  }

  private 是草稿(): boolean {
    return this.状态 === 'draft';
  }

  private 要挑人(): boolean {
    return this.是草稿() && this.范围单选.selected.checked;
  }

  private 读取文案(): 公告文案 {
    const { titleZh, bodyZh, titleEn, bodyEn } = this.字段;
    return {
      titleZh: titleZh.输入.value,
      bodyZh: bodyZh.输入.value,
      titleEn: titleEn.输入.value,
      bodyEn: bodyEn.输入.value,
    };
  }

  private 设置忙碌(忙碌: boolean): void {
    this.忙碌 = this.保存按钮.disabled = this.发布按钮.disabled = this.编辑区.inert = 忙碌;
  }

  private 同步范围区(): void {
    for (const 单选 of Object.values(this.范围单选)) 单选.disabled = !this.是草稿();
    this.选择器.根元素.hidden = !this.要挑人();
    if (this.要挑人()) this.选择器.首次搜索();
    this.范围说明.textContent = !this.是草稿()
      ? 双语('发布后不能修改发送范围。', 'The audience cannot be changed after publishing.')
      : this.要挑人()
        ? 双语('指定用户：只发给下面勾选加入的用户。', 'Selected users: only sent to the users added below.')
        : 双语(
            '全体用户：发布时已有的全部用户；之后新注册的用户不在名单中。',
            'All users: everyone who exists at publish time. Users who sign up later are not included.',
          );
  }

  private 问题文案(为了发布: boolean): string | undefined {
    const { titleZh, bodyZh } = this.读取文案();
    // Undefined when nobody has to be picked: Number then gives NaN, the comparison is false, and
    // the check for 0 further down does not apply either. With picking, 5000 passes and 5001 is
    // refused.
    const 人数 = this.要挑人() ? this.选择器.已选编号().length : undefined;
    if (!titleZh.trim()) return 双语('请先填写中文标题。', 'Enter the Chinese title first.');
    if (Number(人数) > 名单上限)
      return 双语(`最多指定 ${名单上限} 位用户。`, `At most ${名单上限} users can be selected.`);
    // A draft may be saved with a Chinese title alone. Publishing, and editing what is already
    // out, goes on to require the body.
    if (!为了发布 && this.是草稿()) return undefined;
    if (!bodyZh.trim()) return 双语('发布前请填写中文正文。', 'Enter the Chinese body before publishing.');
    return 人数 === 0 ? 双语('发布前请至少选择 1 位用户。', 'Select at least one user before publishing.') : undefined;
  }

  private async 保存(为了发布: boolean): Promise<string | undefined> {
    if (this.忙碌) return undefined;
    const 问题 = this.问题文案(为了发布);
    if (问题) {
      this.错误栏.说(问题, true);
      return undefined;
    }
    // May set this.id when the lost draft turns up, so 是新的 is worked out after it; the save then
    // updates that draft instead of creating another.
    if (!(await this.找回())) return undefined;
    const [序号, 是新的, copy] = [this.请求序号, this.id === null, this.读取文案()];
    // Noted before sending, so that leaving the page during the wait can store it too.
    if (是新的) this.没回音的 = copy;
    const 存下的 = await this.等回答(
      公告请求(保存公告契约, {
        id: this.id,
        copy,
        audience: this.范围单选.selected.checked ? 'selected' : 'all',
        ...(this.要挑人() && { userIds: this.选择器.已选编号() }),
      }),
    );
    if (序号 !== this.请求序号) return undefined;
    // Any answer settles the matter, a refusal included. Without one, an announcement that was new
    // is looked up at once.
    if (!this.没等到) this.没回音的 = undefined;
    else if (是新的) {
      await this.找回();
      if (序号 !== this.请求序号) return undefined;
      if (this.id === null) this.错误栏.说(没回音说明(), true);
    }
    // When the answer was lost but 找回 found the draft, 存下的 is undefined and this.id counts as the
    // saved id. An existing announcement without an answer gives null, so it is not reported as
    // saved.
    const id = 存下的?.id ?? (是新的 ? this.id : null);
    if (id === null) return undefined;
    [this.id, this.保存过, this.有改动] = [id, true, false];
    不留公告();
    return id;
  }

  /** 没等到回答的新公告也许已经存下了：照它的字在草稿里找，才不会存成两份。没能去看，就答 false。 */
  private async 找回(): Promise<boolean> {
    const 送出的 = this.没回音的;
    if (!送出的) return true;
    const 草稿们 = await this.等回答(公告请求(后台公告列表契约, { status: 'draft', page: 1, size: 每页条数 }));
    for (const { id, titleZh } of 草稿们?.items ?? []) {
      // Titles narrow the list first, and details are fetched for the matches to compare all four
      // texts. The comparison uses what was sent, not the form: sent with title A and changed to B
      // since, draft A is still found and then saved with B.
      if (titleZh !== 送出的.titleZh) continue;
      const 草稿 = await this.等回答(公告请求(后台公告详情契约, { id }));
      if (!草稿) return false;
      if (!文案键们.every((键) => 草稿[键] === 送出的[键])) continue;
      [this.id, this.没回音的] = [id, undefined];
      break;
    }
    // True also when no draft matched, which lets 保存 create it anew.
    return 草稿们 !== undefined;
  }

  private async 发布(): Promise<void> {
    const id = await this.保存(true);
    const 公告 = id && (await this.等回答(公告请求(后台公告详情契约, { id })));
    if (!公告) return;
    const 取消 = () => void (this.忙碌 || this.弹窗层.关闭());
    const 确认 = async () => {
      const 序号 = this.请求序号;
      换内容(
        按钮区,
        创建按钮(翻译固定文案('取消'), 取消, { 禁用: true }),
        创建按钮(双语('发布中…', 'Publishing…'), 取消, { 样式: '主要', 禁用: true }),
      );
      // After a missing answer the status is read back, and published counts as success. 没等到 is
      // tested before that read, which resets it.
      const 发布了 =
        (await this.等回答(公告请求(发布公告契约, { id }))) ||
        (this.没等到 && (await this.等回答(公告请求(后台公告详情契约, { id })))?.status === 'published');
      // Otherwise just the confirmation closes, so the message 等回答 left in the drawer can be read;
      // if the drawer was reopened meanwhile, its dialog is not touched.
      if (发布了) this.关闭(true);
      else if (序号 === this.请求序号) this.弹窗层.关闭();
    };
    const 按钮区 = 块(
      'ds-row ds-end',
      创建按钮(翻译固定文案('取消'), 取消, { 名称: 双语('取消发布', 'Cancel publishing') }),
      创建按钮(双语('确认发布', 'Confirm publish'), 确认, { 样式: '主要' }),
    );
    const 弹窗 = 创建元素('section', {
      className: 'ds-panel notice-confirm',
      role: 'dialog',
      'aria-modal': true,
      'aria-label': 双语('确认发布公告', 'Confirm publishing'),
      children: [
        创建元素('h2', { children: 双语('确认发布公告？', 'Publish this announcement?') }),
        块(
          '',
          双语('将发送给 ', 'Will be sent to '),
          粗体(公告.expectedCount),
          双语(' 位用户', ` ${人数单位(公告.expectedCount)}`),
        ),
        创建说明行(
          双语(
            '发布后仍可修改或撤回，修改不会要求用户重新阅读。',
            'You can still edit or revoke it after publishing. Edits do not ask users to read it again.',
          ),
        ),
        按钮区,
      ],
    });
    this.弹窗层.打开(弹窗, 取消);
  }
}
