/*
 * Ties each page to its analytics name, and says whether finishing a flow or an inner node leads
 * to '首页' or back to '来源'. Page names, page kinds and inner nodes are separate key sets, so a new
 * page may need an entry in several of them. The tables hold data only; the compiler checks their
 * keys and values.
 */
import type { 埋点页面 } from '../../../toolkit/contracts/analytics-events';
import type { 完成目标 } from './bridge';
import type { 节点类型 } from './node-tree';
import type { 页面名 } from './page-ids';

/**
 * Record demands an entry for every 页面名, so adding a page without its analytics name does not
 * compile.
 */
export const 埋点页面表: Record<页面名, 埋点页面> = {
  home: 'home',
  diet: 'diet',
  memory: 'nest',
  'memory-book': 'memory_book',
  cabinet: 'cabinet',
  wardrobe: 'wardrobe',
  profile: 'profile',
  chat: 'chat',
  gear: 'gear',
  protocol: 'protocol',
  'skin-test': 'skin_test',
  guide: 'guide',
  journey: 'journey',
};

export type 页面种类 =
  | 'generation'
  | 'journey'
  | 'guide'
  | 'onboarding'
  | 'gear'
  | 'skin-test'
  | 'home'
  | 'diet'
  | 'memory'
  | 'nest'
  | 'cabinet'
  | 'wardrobe'
  | 'memory-book'
  | 'profile'
  | 'chat'
  | 'protocol'
  | 'reports'
  | 'report-detail'
  | 'voice'
  | 'settings';

/** 只有流程才有“完成”；其余页面只能返回。 */
export const 页面完成目标: Partial<Record<页面种类, 完成目标>> = {
  generation: '首页',
  guide: '首页',
  onboarding: '首页',
  journey: '来源',
  gear: '来源',
  'skin-test': '来源',
};

type 内部节点设定 = { 类型: 节点类型; 目标: 完成目标; 埋点: 埋点页面 };
/**
 * Finishing an inner node returns to its source; a node is a '详情' unless told otherwise.
 */
const 内页 = (埋点: 埋点页面, 类型: 节点类型 = '详情'): 内部节点设定 => ({ 类型, 目标: '来源', 埋点 });

export const 内部节点表 = {
  装备详情: 内页('gear_detail'),
  装备编辑: 内页('gear_edit'),
  聊天历史: 内页('chat_history'),
  历史会话: 内页('chat_history'),
  回访起点: 内页('journey', '步骤'),
  回访邀请: 内页('journey', '步骤'),
  回访填写: 内页('journey', '步骤'),
  回访确认: 内页('journey', '步骤'),
  回访分享: 内页('journey', '步骤'),
  回访私留: 内页('journey', '步骤'),
  测肤相机: 内页('skin_test', '步骤'),
  测肤分析: 内页('skin_test', '步骤'),
  测肤图片对比: 内页('skin_test', '步骤'),
  测肤基础问卷: 内页('skin_test', '步骤'),
  测肤补充问卷: 内页('skin_test', '步骤'),
  测肤结果: 内页('skin_test', '步骤'),
  导览步骤: 内页('guide', '步骤'),
  记忆详情: 内页('memory_book'),
  报告中心: 内页('reports'),
  报告详情: 内页('report_detail'),
  通话面板: 内页('voice', '面板'),
} satisfies Record<string, 内部节点设定>;
/**
 * Works because satisfies keeps the literal keys; annotating the table as a Record over string
 * would widen this type to string.
 */
export type 内部节点种类 = keyof typeof 内部节点表;
