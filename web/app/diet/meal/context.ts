/*
 * Types the context shared by the panel's parts: the date and meal, practice and teaching hooks,
 * and the callbacks for identity, refresh and navigation.
 */
import type { 哪一餐 } from '../hand-over';
import type { 练习饮食数据, 饮食教学钩子 } from '../practice';

/** 面板的各块都知道的事；打开时就定下。 */
export type 面板环境 = 哪一餐 & {
  练习: 练习饮食数据 | null;
  教学: 饮食教学钩子 | null;
  /** 随时会变；练习时总是联着网。 */
  readonly 离线: boolean;
  /** 页面的影子根：相机和小面板都开在这里。 */
  宿主: ShadowRoot;
  /** 连着几个请求的事，每一步之前都问：换了人，剩下的不能记到别人名下。 */
  还是这个人: () => boolean;
  /** 重读这一天；面板和后面的页面一起更新。 */
  刷新: () => Promise<void>;
  去小窝: () => void;
};
