/*
 * Maps each page name to its kind and to a loader that resolves to the function creating that
 * page. The loaders wrap dynamic imports, so a page's code is requested when its loader is called,
 * and a failed download shows up as a rejection of that call. Because the table is a Record over
 * the page names, a name without an entry fails type checking.
 */
import type { 建页面 } from '../frame/page-element';
import type { 页面名 } from '../navigation/page-ids';
import type { 页面种类 } from '../navigation/page-kinds';

export type 页面入口 = { 种类: 页面种类; 载入: () => Promise<建页面> };
export type 页面表 = Record<页面名, 页面入口>;

/**
 * Handed to the skin test page as a callback, so the celebration code is imported when the
 * callback runs, not with the page.
 */
const 测完庆祝 = async (根: ShadowRoot) =>
  (await import('../../protocol/week/celebration/mascot')).播放伙伴庆祝(根, 'wow');

/** 每一页都是单独的一包，打开时才下载。 */
export const 应用页面表: 页面表 = {
  home: { 种类: 'home', 载入: async () => (await import('../../home')).创建首页 },
  diet: { 种类: 'diet', 载入: async () => (await import('../../diet')).创建饮食页 },
  memory: { 种类: 'nest', 载入: async () => (await import('../../nest')).创建小窝页 },
  profile: { 种类: 'profile', 载入: async () => (await import('../../home/profile')).创建个人页 },
  protocol: { 种类: 'protocol', 载入: async () => (await import('../../protocol')).创建计划页 },
  'skin-test': { 种类: 'skin-test', 载入: async () => (await import('../../questions/skin')).创建肤质测试页(测完庆祝) },
  chat: { 种类: 'chat', 载入: async () => (await import('../../companion/chat')).创建聊天页 },
  'memory-book': { 种类: 'memory-book', 载入: async () => (await import('../../companion/memory')).创建记忆页 },
  gear: { 种类: 'gear', 载入: async () => (await import('../../diet/shelf')).创建装备库页 },
  wardrobe: { 种类: 'wardrobe', 载入: async () => (await import('../../nest/wardrobe')).创建衣柜页 },
  cabinet: { 种类: 'cabinet', 载入: async () => (await import('../../collection/cabinet')).创建展柜页 },
  journey: { 种类: 'journey', 载入: async () => (await import('../../home/journey')).创建旅程页 },
  guide: { 种类: 'guide', 载入: async () => (await import('../../home/tutorials/feature-guide')).创建功能导览页 },
};
