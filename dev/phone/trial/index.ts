/*
 * Swaps four page loaders for dynamic imports, so those modules wait until their loader runs; the
 * remote control loads at once.
 */
import { 应用页面表 } from '../../../web/app/shell/app/page-table';

/** 地址带着 `?trial` 时，几个页面换成试验页面：把外框会做的事都走一遍，不靠任何业务。 */
if (new URLSearchParams(location.search).has('trial')) {
  应用页面表.diet.载入 = async () => (await import('./long-list')).长列表;
  应用页面表.journey.载入 = async () => (await import('./steps')).步骤页;
  应用页面表.gear.载入 = async () => (await import('./draft')).草稿页;
  应用页面表.cabinet.载入 = async () => (await import('./widgets')).部件页;
  void import('./remote-control');
}
