/*
 * Seeds two localStorage marks keyed by the user's id, then reloads so that the app starts with
 * them in place.
 */
import { 每用户存储键, 用户键 } from '../../web/app/shell/storage-keys.ts';
import type { 现场 } from '../screens/state.ts';

/** 首次引导走到一半又打开应用的人：flow 是还没确认说明书，tutorial 是还没签计划。 */
export async function 回到首次引导({ 页, 站点, 令牌 }: Pick<现场, '页' | '站点' | '令牌'>, 标记: 'flow' | 'tutorial') {
  const { id } = (await 站点.请求<{ id: string }>('me', {}, 令牌)).data;
  const 记下的 = { [用户键(每用户存储键.强制引导, id)]: 标记, [用户键(每用户存储键.功能引导完成, id)]: 'true' };
  await 页.addInitScript((记下的) => {
    // This runs on each later load too: a changed value is kept, but a removed key is set again.
    for (const [键, 值] of Object.entries(记下的)) localStorage[键] ??= 值;
  }, 记下的);
  await 页.reload();
}
