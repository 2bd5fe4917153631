/**
 * Holds the mounted home page's transition hooks; signing off clears the slot only if it is still
 * its own.
 */
export type 首页就绪 = {
  准备就绪态(): Promise<void>;
  播放就绪弹入(): void;
  本次会播送盒过场(): boolean;
  在流程层上播送盒过场(): Promise<void>;
  过渡完成(): void;
};

/** 挂着的那个首页登记在这里，流程结束时把人交给它。 */
export const 首页就绪接口: { 值: 首页就绪 | null } = { 值: null };

export function 登记首页就绪接口(接口: 首页就绪): () => void {
  首页就绪接口.值 = 接口;
  return () => {
    if (首页就绪接口.值 === 接口) 首页就绪接口.值 = null;
  };
}
