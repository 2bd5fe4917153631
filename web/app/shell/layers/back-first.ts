/*
 * Gives registered handlers the back action first, unless an open layer that is not already
 * leaving covers them.
 */
import { 交互层列表 } from './layer-records';

const 先接的们: (() => boolean)[] = [];

/**
 * 有的东西不在导航里，也退得了：登录和建档的步骤，开着的菜单。按返回先给它们，退不了就答 false。
 * 上面盖着一层时轮不到它们，正在离开的不算。给回撤销的函数。
 */
export function 先接返回(接: () => boolean): () => void {
  先接的们.push(接);
  return () => void 先接的们.splice(先接的们.indexOf(接), 1);
}

/** 菜单开着时按返回，收起它，而不是离开这一页。自己收起的，不必再说。 */
export function 返回先收菜单(菜单: HTMLElement, 收起: () => void): void {
  const 不再接 = 先接返回(() => {
    不再接();
    const 开着 = 菜单.isConnected;
    if (开着) 收起();
    return 开着;
  });
}

/**
 * Handlers may unregister themselves while being asked, so a copy is walked; the first true ends
 * the search.
 */
export const 有人接返回 = (): boolean =>
  !交互层列表.some(({ 对话框, 正在关闭 }) => 对话框.open && !正在关闭) && [...先接的们].some((接) => 接());
