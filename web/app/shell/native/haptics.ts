/*
 * Turns named kinds of feedback into haptic calls that callers fire without waiting. The library
 * is loaded on the first vibration and its promise shared afterwards.
 */
import { 存储键, 读取存储开关 } from '../storage-keys';

type 触感库 = typeof import('@capacitor/haptics');
let 触感库: Promise<触感库> | undefined;

/** 发出就不管：没有马达、关了开关、没有外壳，都不是错误。 */
function 震动(动作: (库: 触感库) => Promise<void>): () => void {
  return () => {
    // Read on every call, so flipping the switch works at once. Only an explicit false silences
    // it; an unset switch still vibrates.
    if (读取存储开关(存储键.触感开关) === false) return;
    触感库 ??= import('@capacitor/haptics');
    触感库.then(动作).catch(() => undefined);
  };
}

export const 轻触反馈 = 震动(({ Haptics, ImpactStyle }) => Haptics.impact({ style: ImpactStyle.Light }));
export const 重触反馈 = 震动(({ Haptics, ImpactStyle }) => Haptics.impact({ style: ImpactStyle.Heavy }));
export const 成功反馈 = 震动(({ Haptics, NotificationType }) =>
  Haptics.notification({ type: NotificationType.Success }),
);
export const 失败反馈 = 震动(({ Haptics, NotificationType }) => Haptics.notification({ type: NotificationType.Error }));
export const 警示反馈 = 震动(({ Haptics, NotificationType }) =>
  Haptics.notification({ type: NotificationType.Warning }),
);
/**
 * The middle call gives the tick and needs a started selection, so the three are awaited in order.
 */
export const 选中反馈 = 震动(async ({ Haptics }) => {
  await Haptics.selectionStart();
  await Haptics.selectionChanged();
  await Haptics.selectionEnd();
});
/** 给按钮用：按下先轻轻一震。 */
export const 轻触再 = (做: () => unknown) => (): void => {
  轻触反馈();
  void 做();
};
/** 人自己把一个面板或抽屉收起来。 */
export const 收起反馈 = 选中反馈;

/** 一下或一串震动，单位毫秒；一串里震和停交替。手机的马达做不出几毫秒的长短，所以换成轻重。 */
export function 震动反馈(时长: number | readonly number[]): void {
  let 已过 = 0;
  for (const [序, 毫秒] of [时长].flat().entries()) {
    // So 5 ms becomes a selection tick, 20 ms a light tap and 30 ms a heavy one.
    const 震 = 毫秒 < 8 ? 选中反馈 : 毫秒 < 30 ? 轻触反馈 : 重触反馈;
    if (序 === 0) 震();
    else if (序 % 2 === 0) setTimeout(震, 已过);
    已过 += 毫秒;
  }
}
