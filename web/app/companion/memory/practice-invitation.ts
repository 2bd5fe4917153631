/*
 * Offers the first memory practice, loading the session and its content together only when the
 * callback runs.
 */
import { 邀请首次练习 } from '../../shell/practice/first-practice';

export function 邀请记忆练习(根: ShadowRoot, 用户id: string): void {
  邀请首次练习(根, 用户id, 'memory', async () => {
    const [{ 打开练习会话 }, { 记忆宇宙练习 }] = await Promise.all([
      import('../../shell/practice/session'),
      import('./practice'),
    ]);
    打开练习会话(根, '记忆宇宙', 记忆宇宙练习);
  });
}
