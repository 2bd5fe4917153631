/**
 * A job starts at once if both its person and the total have room; otherwise it waits as a
 * callback in that person's list. The order of the Map is the order of turns: starting a job moves
 * its person to the end, and a finished job wakes at most one waiting job, searching from the
 * front. Counts rise when a turn is granted, before the job itself runs, so nobody else can take
 * the place.
 */
type 一个人 = { 在办: number; 等着: (() => void)[] };

/** 每人同时只办几件，总共也可以有个数；后来的排着队，一人一件轮着来：谁排得多，也不让别人多等。 */
export class 轮流 {
  private readonly 各人 = new Map<string, 一个人>();
  private readonly 每人几件: number;
  private readonly 总共几件: number;
  private 共在办 = 0;

  constructor(每人几件: number, 总共几件 = Number.POSITIVE_INFINITY) {
    this.每人几件 = 每人几件;
    this.总共几件 = 总共几件;
  }

  async 办<值>(谁: string, 做: () => Promise<值>): Promise<值> {
    const 他 = this.各人.get(谁) ?? { 在办: 0, 等着: [] };
    this.各人.set(谁, 他);
    if (this.有空(他)) this.轮到(谁, 他);
    else await new Promise<void>((开始) => 他.等着.push(开始));
    try {
      return await 做();
    } finally {
      他.在办 -= 1;
      this.共在办 -= 1;
      // Someone with nothing running or waiting is forgotten, so the map does not grow with every
      // name.
      if (他.在办 + 他.等着.length === 0) this.各人.delete(谁);
      this.叫下一个();
    }
  }

  private 有空({ 在办 }: 一个人): boolean {
    return 在办 < this.每人几件 && this.共在办 < this.总共几件;
  }

  private 轮到(谁: string, 他: 一个人): void {
    他.在办 += 1;
    this.共在办 += 1;
    // 排到最后。
    this.各人.delete(谁);
    this.各人.set(谁, 他);
  }

  private 叫下一个(): void {
    for (const [谁, 他] of this.各人) {
      // shift runs only when there is room, so no waiting callback is taken out and lost.
      const 开始 = this.有空(他) && 他.等着.shift();
      if (!开始) continue;
      this.轮到(谁, 他);
      // 隔一会儿才轮到他：不让一让，事件循环就读不到别人的请求。
      setTimeout(开始);
      return;
    }
  }
}
