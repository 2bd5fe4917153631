/*
 * Holds one table that ties each sound name to its files, rank and spacing limits, and answers
 * lookups by name. The name type and the name list both come from the table's keys, so a new row
 * reaches the preloader without further registration. The arbiter takes a length from here, and
 * the player takes a file name that also serves as the asset id.
 */
import { 声音时长 } from '../../../toolkit/assets/sound-lengths';

/** 数字大的能打断数字小的。 */
export const 等级优先级 = { 手感: 0, 反馈: 1, 提醒: 2, 庆祝: 3 } as const;
export type 音效等级 = keyof typeof 等级优先级;

export type 音效项 = {
  /** 在 sounds/ 下；有几个时由音高序号选。 */
  文件: readonly string[];
  等级: 音效等级;
  /** 这么近的两次只响一次。 */
  合并?: number;
  /** 不写就是 200。 */
  最短间隔?: number;
  /** Mirvo 自己的欢呼，一天只有几次。 */
  伙伴庆祝?: true;
};

const 选项声 = ['option-0.wav', 'option-1.wav', 'option-2.wav', 'option-3.wav', 'option-4.wav'];

/** 也照这个次序下载：一打开就用得到的在前。 */
const 音效目录 = {
  打卡勾选: { 文件: ['check.wav'], 等级: '反馈', 最短间隔: 120 },
  刻度滴答: { 文件: ['tick.wav'], 等级: '手感', 最短间隔: 20 },
  选项选中: { 文件: 选项声, 等级: '手感', 最短间隔: 60 },
  下一步: { 文件: ['next.wav'], 等级: '手感' },
  打卡取消: { 文件: ['uncheck.wav'], 等级: '反馈', 最短间隔: 120 },
  发送消息: { 文件: ['send.wav'], 等级: '反馈' },
  收到回复: { 文件: ['reply.wav'], 等级: '反馈', 合并: 1500 },
  记水: { 文件: ['nest-water.wav'], 等级: '反馈' },
  喂食: { 文件: ['nest-feed.m4a'], 等级: '反馈' },
  扔垃圾: { 文件: ['nest-trash.wav'], 等级: '反馈' },
  收团币: { 文件: ['nest-coin.wav'], 等级: '反馈' },
  抱盒子: { 文件: ['hug-box.m4a'], 等级: '反馈' },
  撤销条出现: { 文件: ['undo-show.m4a'], 等级: '反馈' },
  撤销成功: { 文件: ['undo-done.wav'], 等级: '反馈' },
  成功: { 文件: ['success.m4a'], 等级: '提醒', 合并: 300 },
  错误: { 文件: ['error.wav'], 等级: '提醒', 合并: 1000 },
  危险确认: { 文件: ['danger.wav'], 等级: '提醒' },
  当天完成: { 文件: ['day-complete.m4a'], 等级: '庆祝' },
  协议生成完成: { 文件: ['plan-done.m4a'], 等级: '庆祝' },
  档案完成: { 文件: ['profile-done.m4a'], 等级: '庆祝' },
  连续打卡: { 文件: ['streak.m4a'], 等级: '庆祝' },
  获得奖励: { 文件: ['reward.m4a'], 等级: '庆祝' },
  Mirvo欢呼: { 文件: ['mirvo-cheer.m4a'], 等级: '庆祝', 伙伴庆祝: true },
  Mirvo鼓掌: { 文件: ['mirvo-clap.m4a'], 等级: '庆祝', 伙伴庆祝: true },
  Mirvo惊喜: { 文件: ['mirvo-wow.m4a'], 等级: '庆祝', 伙伴庆祝: true },
} satisfies Record<string, 音效项>;

export type 音效名 = keyof typeof 音效目录;
export const 音效们 = Object.keys(音效目录) as 音效名[];

/** 时长是从文件里量出来的毫秒数；仲裁时用它算什么时候响完。 */
export function 读取音效(名: 音效名): 音效项 & { 时长: number } {
  const 项: 音效项 = 音效目录[名];
  // The length is that of the first file, so all five option sounds count as long as option-0.wav.
  // A file with no measured length counts as 0 ms.
  return { ...项, 时长: 声音时长[`sounds/${项.文件[0]}`] ?? 0 };
}

/** 资源就以文件名为编号。 */
export function 选择资源(名: 音效名, 音高序号 = 0): string {
  const { 文件 } = 读取音效(名);
  // Truncated, then clamped into the list: with five files 7 gives 4, -1 gives 0 and 2.9 gives 2.
  const 位置 = Math.min(Math.max(Math.trunc(音高序号), 0), 文件.length - 1);
  return 文件[位置] as string;
}
