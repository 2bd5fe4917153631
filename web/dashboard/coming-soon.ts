/*
 * Waits for the language to be set up before building anything, because the notice's bilingual
 * texts are picked as it is constructed; then mounts theme, full-screen and empty-state
 * components.
 */
import { 初始化语言 } from '../toolkit/language';
import { 设置全屏组件 } from '../toolkit/page/set-html-full';
import { 设置主题组件 } from '../toolkit/page/set-theme';
import { 空状态组件 } from '../toolkit/result';
import { 双语 } from '../toolkit/texts/pair';

/** 运营的页面还没有建好：照实说。 */
export async function 打开运营页面(): Promise<void> {
  await 初始化语言();
  document.body.append(
    new 设置主题组件(),
    new 设置全屏组件(),
    new 空状态组件({
      标题: 双语('运营后台还没有开放', 'The operators’ pages are not open yet'),
      描述: 双语('建好以后，会从这里进入。', 'Once they are built, this is the way in.'),
    }),
  );
}
