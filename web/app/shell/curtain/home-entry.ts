/*
 * Draws the home page and gathers what the curtain animates: the avatar, once visible, and the
 * other visible blocks.
 */
import { type 入场目标, 看得见 } from './curtain';
import { 等待首页头像 } from './home-avatar-hook';

const 等待时限 = 3000;

/** 画出首页，把它的头像和其余各块交给幕布；等不到就只是拉开幕布。 */
export async function 等待首页入场(渲染: () => void): Promise<入场目标> {
  // One deadline covers both waits: an avatar reported after 2000 ms has about 1000 ms left to
  // become visible.
  const 截止 = performance.now() + 等待时限;
  let 计时: ReturnType<typeof setTimeout> | undefined;
  const 角色 = await new Promise<HTMLElement | null>((完成) => {
    计时 = setTimeout(() => 完成(null), 等待时限);
    // Registered before drawing, because the avatar may be reported while 渲染 is still running.
    等待首页头像(完成);
    渲染();
  }).finally(() => {
    // Also runs when 渲染 throws, so neither the timer nor the callback outlives the attempt.
    clearTimeout(计时);
    等待首页头像(null);
  });
  const 能飞 = 角色 !== null && (await 等待露面(角色, 截止));
  return { 角色: 能飞 ? 角色 : null, 区块: 能飞 ? 收集区块(角色) : [], 到位: () => undefined };
}

/** 头像先建好，随后才放进页面。 */
async function 等待露面(角色: HTMLElement, 截止: number): Promise<boolean> {
  while (!看得见(角色)) {
    if (performance.now() > 截止) return false;
    await new Promise((完成) => setTimeout(完成, 16));
  }
  return true;
}

/** 头像区以外的各块，按先后。 */
function 收集区块(角色: HTMLElement): HTMLElement[] {
  const 头像区 = 角色.parentElement;
  const 头部 = 头像区?.parentElement;
  // The header is replaced by its children without the avatar area, so hiding the blocks does not
  // hide the avatar too.
  const 各块 = [...(头部?.parentElement?.children ?? [])].flatMap((一块) =>
    一块 === 头部 ? [...头部.children].filter((子) => 子 !== 头像区) : [一块],
  );
  return 各块.filter((一块) => 一块 instanceof HTMLElement && 看得见(一块)) as HTMLElement[];
}
