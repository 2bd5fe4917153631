/*
 * Adds up DOM nodes, event listeners and live observers in a page through the DevTools protocol,
 * giving one number that can be compared between two moments.
 */
import type { CDPSession } from 'playwright';

const 观察器们 = ['MutationObserver', 'ResizeObserver', 'IntersectionObserver'];

/** 回收垃圾之后还活着的：节点、监听器和观察器，离开了文档却被拉着的也算。 */
export async function 清点(会话: CDPSession): Promise<number> {
  let 观察器数 = 0;
  for (const 名称 of 观察器们) {
    const objectGroup = '清点';
    const { result } = await 会话.send('Runtime.evaluate', { expression: `${名称}.prototype`, objectGroup });
    const { objects } = await 会话.send('Runtime.queryObjects', {
      prototypeObjectId: result.objectId ?? '',
      objectGroup,
    });
    // The found objects arrive as an array described like "Array(12)", from which 12 is taken.
    观察器数 += Number(/\d+/.exec(objects.description ?? ''));
    // Handles in the group would keep the found objects alive, so they are let go before garbage
    // is collected.
    await 会话.send('Runtime.releaseObjectGroup', { objectGroup });
  }
  await 会话.send('HeapProfiler.collectGarbage');
  const { nodes, jsEventListeners } = await 会话.send('Memory.getDOMCounters');
  return nodes + jsEventListeners + 观察器数;
}
