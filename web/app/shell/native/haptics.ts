import { 存储键, 读取开关 } from '../storage-keys';

type 触感库 = typeof import('@capacitor/haptics');
let 触感库: Promise<触感库> | undefined;

/** 发出就不管：没有马达、关了开关、没有外壳，都不是错误。 */
function 震动(动作: (库: 触感库) => Promise<void>): () => void {
  return () => {
    if (读取开关(存储键.触感开关) === false) return;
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
export const 选中反馈 = 震动(async ({ Haptics }) => {
  await Haptics.selectionStart();
  await Haptics.selectionChanged();
  await Haptics.selectionEnd();
});
/** 人自己把一个面板或抽屉收起来。 */
export const 收起反馈 = 选中反馈;
