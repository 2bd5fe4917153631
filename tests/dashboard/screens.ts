/*
 * Builds the table of dashboard states, mostly from one recipe: use the operations seed, choose 30
 * days, pick a sidebar group if one is given, then press further buttons in the main area. Labels
 * are kept as Chinese and English pairs and handed to `说` at the moment of the click.
 */
import { 按钮 } from '../helpers.ts';
import type { 画面状态, 画面表 } from '../screens/state.ts';

type 名字 = [中文: string, 英文: string];

const 某人: 名字 = ['阿棠', '阿棠'];

/** 看近 30 天；先点侧栏，再点别的。 */
function 后台(等到: string, 组?: 名字, 再按: 名字[] = []): 画面状态 {
  return {
    种子: 'operations',
    地址: '/dashboard.html',
    桌面: true,
    等到,
    可留中文: /^阿棠$/,
    // 这几个按钮读出来的名字是定好的文案，和上面写的字不同。
    免检: { 'label-content-name-mismatch': 'button' },
    async 步骤({ 页, 说, 按 }) {
      await 按('近 30 天', 'Last 30 days');
      if (组) await 按钮(页.getByRole('navigation').first(), 说(...组)).click();
      // `includes` compares by reference, so the search runs only when the shared `某人` constant
      // itself is passed; a new pair with the same text would skip it. Waiting for the count keeps
      // the next click from landing on the list as it was before the search.
      if (再按.includes(某人)) {
        await 页.getByRole('searchbox').fill(某人[0]);
        await 页.keyboard.press('Enter');
        await 页.getByText(说('共 3 位用户', '3 users')).waitFor();
      }
      for (const 名 of 再按)
        await 按钮(页.getByRole('main'), 说(...名))
          .first()
          .click();
    },
  };
}

const [用户, 增长, 使用, AI, 工具, 系统]: 名字[] = [
  ['用户', 'Users'],
  ['增长', 'Growth'],
  ['使用', 'Usage'],
  ['AI', 'AI'],
  ['运营工具', 'Tools'],
  ['系统', 'System'],
];

/** 昵称、聊天和公告是人写的，英文界面里也是中文。 */
const 有人写的字 = (状态: 画面状态): 画面状态 => ({ ...状态, 可留中文: /./ });

export const 画面们 = {
  overview: 后台('.ds-lrow'),
  login: { 地址: '/dashboard-login.html', 桌面: true, 等到: 'role=textbox' },
  users: 有人写的字(后台('.ds-pager', 用户)),
  user: 后台('.ds-chart', 用户, [某人]),
  funnel: 后台('.funnel-table', 增长),
  usage: 后台('.ds-chart', 使用),
  ai: 有人写的字(后台('.ai-user-row', AI)),
  timeline: 后台('td .ds-tag', 用户, [某人, ['行为记录', 'Activity log']]),
  turn: 有人写的字(后台('.ai-steps', 用户, [某人, ['AI 对话', 'AI chats']])),
  editor: 有人写的字(后台('.notice-chip', 工具, [['编辑公告', 'Edit announcement']])),
  events: 有人写的字(后台('.ds-legend', 系统, [['打开来源', 'Open source']])),
  phone: { ...后台('.ds-lrow'), 桌面: false },
} satisfies 画面表;
