/** 每人同时只办几件，后来的排着队。 */
export class 轮流 {
  private readonly 各人 = new Map<string, { 在办: number; 等着: (() => void)[] }>();
  private readonly 同时几件: number;

  constructor(同时几件: number) {
    this.同时几件 = 同时几件;
  }

  async 办<值>(谁: string, 做: () => Promise<值>): Promise<值> {
    const 他 = this.各人.get(谁) ?? { 在办: 0, 等着: [] };
    this.各人.set(谁, 他);
    if (他.在办 < this.同时几件) 他.在办 += 1;
    else await new Promise<void>((轮到) => 他.等着.push(轮到));
    try {
      return await 做();
    } finally {
      const 下一个 = 他.等着.shift();
      // 隔一会儿才轮到他：不让一让，事件循环就读不到别人的请求。
      if (下一个) setTimeout(下一个);
      else {
        他.在办 -= 1;
        if (他.在办 === 0) this.各人.delete(谁);
      }
    }
  }
}
