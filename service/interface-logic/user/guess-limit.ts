/*
 * Slows repeated attempts by counting them in two in-memory maps, under a name-and-place pair, a
 * name and a place. 开始 refuses while one of the applicable keys is paused; otherwise it charges
 * the attempt at once and returns a callback, which the caller runs only after a success. That
 * callback takes the charge back and marks the pair as known.
 */
import { 哪一处 } from '../../framework/request';
import { 记到最后 } from '../../framework/values';

const 一小时 = 60 * 60_000;
const 一天 = 24 * 一小时;
/** 一个地方一天猜不到这么多倍：只有许多地方一起猜，才会连名字也停。 */
const 几处一起猜 = 20;
const 最多记 = 100_000;

type 限度 = {
  /** 一天里猜错这么多次以前不用等：从一个地方猜一个名字，从一个地址猜所有人。一个地址后面可能有很多人。 */
  名字: number;
  地址: number;
  最长停顿: number;
};

/**
 * 猜错得越多，停得越久，停的是猜的那个地方：一个外人怎么猜，也挡不住主人在别处登录。
 * 许多地方一起猜一个名字，名字才停；猜对过的地方另算，主人在老地方照样登录。
 */
export class 猜测限制 {
  private readonly 限度: 限度;
  private readonly 猜过的 = new Map<string, { 次数: number; 起于: number; 停到: number }>();
  private readonly 老地方 = new Map<string, true>();

  constructor(限度: 限度) {
    this.限度 = 限度;
  }

  /** 答 null：还不能猜。先算作猜错，同时来的才挡得住；猜对了就调用答的函数。 */
  开始(名字: string, 地址: string): (() => void) | null {
    const 处 = 哪一处(地址);
    const 这一对 = JSON.stringify([名字, 处]);
    const { 最长停顿 } = this.限度;
    const 各项: [键: string, 不用等: number, 最长: number][] = this.老地方.has(这一对)
      ? [[这一对, this.限度.名字, 最长停顿]]
      : [
          [这一对, this.限度.名字, 一小时],
          [`名字 ${名字}`, this.限度.名字 * 几处一起猜, 最长停顿],
          [`地址 ${处}`, this.限度.地址, 最长停顿],
        ];
    // 不看日期的钟：它会被拨动。
    const 现在 = performance.now();
    // Refused attempts return before the counting below, so knocking during a pause doesn't
    // lengthen it.
    if (各项.some(([键]) => (this.猜过的.get(键)?.停到 ?? 0) > 现在)) return null;
    const 记下的 = 各项.map(([键, 不用等, 最长]) => {
      const 旧的 = this.猜过的.get(键);
      // 每天重新算：人多的地址天天有人输错，不能越积越多。
      const 记录 = 旧的 && 现在 - 旧的.起于 < 一天 ? 旧的 : { 次数: 0, 起于: 现在, 停到: 0 };
      记录.次数 += 1;
      // With 不用等 = 5, attempts one to four set no pause, the fifth sets 1000 * 2 ** 0 = 1 second,
      // the sixth 2 seconds, doubling up to 最长.
      记录.停到 = 记录.次数 < 不用等 ? 0 : 现在 + Math.min(1000 * 2 ** (记录.次数 - 不用等), 最长);
      return { 记录: 记到最后(this.猜过的, 键, 记录, 最多记), 停到: 记录.停到 };
    });
    return () => {
      // 只退回自己这一次：不然用自己的账号登录一下，就又能接着猜别人的。
      for (const { 记录, 停到 } of 记下的) {
        记录.次数 -= 1;
        // 等着的时候，别人也许又记了一次。
        if (记录.停到 === 停到) 记录.停到 = 0;
      }
      this.猜过的.delete(这一对);
      记到最后(this.老地方, 这一对, true, 最多记);
    };
  }
}
