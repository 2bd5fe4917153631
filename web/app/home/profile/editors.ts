/*
 * Builds the bottom-sheet editors for gender, birthday, body numbers and nickname, and the
 * feedback form. Profile fields go through 编辑档案, which takes a body and a function that reads and
 * validates it, writes the result and then reloads the page. Nickname and feedback open their own
 * sheets, since they are sent through ./requests instead.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 昵称最多字数 } from '../../../toolkit/contracts/api/profile';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 最大年龄, 身体范围 } from '../../../toolkit/contracts/stored/profile';
import { 认定用户 } from '../../../toolkit/request/call';
import { 翻译项目数量 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 留住写到一半的 } from '../../diet/half-typed';
import { 记录打开反馈时间 } from '../../shell/analytics/review-prompt';
import { 改写用户档案, type 档案字段, type 用户档案 } from '../../shell/data/profiles';
import { 图片类型 } from '../../shell/data/uploads';
import { 创建图标按钮, 创建按钮 } from '../../shell/kit/controls';
import { 包装日期输入 } from '../../shell/kit/date-input';
import { 打开表单底部弹层 } from '../../shell/kit/sheets/form-sheet';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 选中反馈 } from '../../shell/native/haptics';
import { 创建身体数字框 } from '../../shell/profile/body-number';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { type 个人页面, 创建字段, 创建输入框, 小字 } from './kit';
import { 保存昵称, 反馈稿 } from './requests';
import { 翻译固定文案 } from './texts';

/** `取改动` 不合格就抛出，那时还什么都没写。`存好了` 在表单关上以后才叫：它可以接着说话。 */
export function 编辑档案<改动 extends 档案字段>(
  页: 个人页面,
  档案: 用户档案,
  标题: string,
  说明: string,
  主体: HTMLElement,
  取改动: () => 改动,
  存好了?: (改动: 改动) => unknown,
): void {
  const 关上了 = 打开表单底部弹层(页.根, 标题, 说明, 主体, async () => {
    const 改动 = 取改动();
    await 改写用户档案(档案._id, (): 档案字段 => 改动, { 问: 认定用户().安静取得 });
    // An abort listener added after the signal has fired is never called, so an already closed
    // sheet is handled directly and an open one waits for its close.
    if (关上了.aborted) 存好了?.(改动);
    else 关上了.addEventListener('abort', () => 存好了?.(改动));
    await 页.重载();
  });
}

export const 创建习惯选项按钮 = (文字: string, 按着: boolean, 按下: () => void): HTMLButtonElement =>
  创建元素('button', {
    className: 'profile-choice',
    ariaPressed: String(按着),
    children: 文字,
    onclick: () => {
      选中反馈();
      按下();
    },
  });

export function 创建单选(
  各项: readonly (readonly [值: string, 文字: string])[],
  当前: string | null | undefined,
  选了?: (值: string) => void,
) {
  // A stored value outside the options selects nothing, and 取值 then throws until the user picks
  // one.
  let 选中 = 各项.find(([值]) => 值 === 当前)?.[0];
  const 按钮们: HTMLButtonElement[] = 各项.map(([值, 文字]) =>
    创建习惯选项按钮(文字, 值 === 选中, () => {
      选中 = 值;
      // Buttons and options share their index, so pressing one clears the others.
      for (const [序, 按钮] of 按钮们.entries()) 按钮.ariaPressed = String(各项[序]?.[0] === 值);
      选了?.(值);
    }),
  );
  return {
    元素: 块('profile-form', 按钮们),
    取值(): string {
      if (选中 === undefined) throw new Error(翻译固定文案('请先选一项'));
      return 选中;
    },
  };
}

export const 性别们 = () =>
  [
    ['female', 翻译固定文案('女')],
    ['male', 翻译固定文案('男')],
  ] as const;

export function 编辑性别(页: 个人页面, 档案: 用户档案): void {
  const 单选 = 创建单选(性别们(), 档案.gender);
  编辑档案(页, 档案, 翻译固定文案(档案.gender ? '修改性别' : '设置性别'), '', 单选.元素, () => ({
    gender: 单选.取值(),
  }));
}

export function 编辑生日(页: 个人页面, 档案: 用户档案): void {
  const 今天 = 取用户业务日期();
  // Only the year is shifted: with a limit of 100, 2025-03-08 would give 1925-01-01.
  const 最早 = `${Number(今天.slice(0, 4)) - 最大年龄}-01-01`;
  const 输入 = 创建元素('input', {
    type: 'date',
    ariaLabel: 翻译固定文案('生日'),
    min: 最早,
    max: 今天,
    value: 档案.birthday ?? '',
  });
  编辑档案(页, 档案, 翻译固定文案(档案.birthday ? '修改出生' : '设置生日'), '', 包装日期输入(输入), () => {
    // Dates as YYYY-MM-DD text compare in calendar order. A cleared date input sorts before any
    // date, so it fails here too.
    if (输入.value < 最早) throw new Error(双语('请选择生日', 'Choose your birthday'));
    if (输入.value > 今天)
      throw new Error(双语('生日不能晚于今天，请重新选择。', 'Your birthday cannot be later than today.'));
    return { birthday: 输入.value };
  });
}

export function 编辑身体数值(页: 个人页面, 档案: 用户档案, 字段: 'height' | 'weight'): void {
  const 标题 = 翻译固定文案(字段 === 'height' ? '修改身高' : '修改体重');
  const { 输入, 取值 } = 创建身体数字框(字段, 档案[字段], {
    className: 'profile-input',
    ariaLabel: 标题,
    required: true,
  });
  编辑档案(页, 档案, 标题, '', 创建字段(身体范围[字段].单位, 输入), () => ({ [字段]: 取值() }));
}

export function 显示昵称编辑(页: 个人页面): void {
  const placeholder = 翻译固定文案('输入昵称');
  const 输入 = 创建输入框(placeholder, { placeholder, value: 页.用户.nickname ?? '' });
  打开表单底部弹层(页.根, 翻译固定文案('修改昵称'), 翻译固定文案('昵称会显示在首页和个人档案中。'), 输入, async () => {
    const 昵称 = 输入.value.trim();
    if (!昵称) throw new Error(双语('昵称不能为空，请输入昵称', 'Nickname cannot be empty'));
    // Counts UTF-16 units after trimming, so many emoji take two.
    if (昵称.length > 昵称最多字数) throw new Error(翻译固定文案('昵称最多 40 个字'));
    页.改用户({ nickname: await 保存昵称(页.用户.id, 昵称) });
  });
}

export function 显示反馈表单(页: 个人页面): void {
  记录打开反馈时间(页.用户.id);
  // Made once per opened form, so trying again after a failed submit uses the same draft.
  const 稿 = new 反馈稿();
  const placeholder = 翻译固定文案('请描述遇到的问题或建议');
  const 文字 = 创建元素('textarea', { className: 'profile-input', rows: 5, placeholder, ariaLabel: placeholder });
  const 提示 = 小字('');
  let 图片们: File[] = [];
  const 换成 = (新的: File[]) => {
    // Earlier pictures win: two held plus two new ones keeps the first three.
    图片们 = 新的.slice(0, 3);
    提示.textContent = 图片们.length ? 翻译项目数量('已选择图片', 图片们.length) : 翻译固定文案('可附加最多 3 张图片');
    移除.hidden = 图片们.length === 0;
  };
  const 选图: HTMLInputElement = 创建元素('input', {
    type: 'file',
    accept: 图片类型,
    multiple: true,
    hidden: true,
    onchange: () => {
      换成([...图片们, ...(选图.files ?? [])]);
      // Cleared so that choosing the same file again still fires a change event. The files were
      // already copied into the list above.
      选图.value = '';
    },
  });
  const 移除 = 创建图标按钮('close', 双语('移除图片', 'Remove pictures'), {
    style: { marginLeft: 'auto' },
    onclick: () => 换成([]),
  });
  // Has to come after 移除 is created, because 换成 sets its visibility.
  换成([]);
  const 附图 = 块('profile-card-head', [
    提示,
    选图,
    移除,
    创建按钮(翻译固定文案('选择图片'), { 种类: '次要', 大小: '小', onclick: () => 选图.click() }),
  ]);
  const 正文 = 块('profile-form', [文字, 有远端服务 && 附图]);
  const 写着的 = 留住写到一半的('feedback', 正文);
  const 关上了 = 打开表单底部弹层(
    页.根,
    翻译固定文案('意见反馈'),
    翻译固定文案('你的建议会直接保存到反馈列表。'),
    正文,
    async () => {
      const 内容 = 文字.value.trim();
      // Pictures need a description. With neither text nor pictures the next line leaves without
      // submitting.
      if (!内容 && 图片们.length > 0) throw new Error(placeholder);
      if (!内容) return '没有可存的';
      await 稿.提交(内容, 图片们);
      // Reached only when the submit succeeded; a failure skips it, so the half-written text is
      // not forgotten.
      写着的.忘掉();
      return 显示短提示(翻译固定文案('反馈已提交，谢谢你。'));
    },
    双语('提交', 'Send'),
  );
  // Runs when the sheet closes, whether or not anything was sent.
  关上了.addEventListener('abort', () => void 稿.收尾());
}
