/**
 * Lists the diet practice in the order a learner meets it, pairing a card's title in Chinese and
 * English with the selector of the thing to press. Some titles are mere fragments, such as
 * "frame", so they suit partial matching. Selectors repeat between steps, so the title and
 * position tell them apart; 长按 marks the skipped lunch, which is held instead of tapped.
 */
export type 一步 = { 标题: [中文: string, 英文: string]; 目标: string; 长按?: true };

const 主按钮 = 'vorbel-diet-teaching .primary';
const 保存 = '.diet-save button';

/** 每张卡片的标题，和它要人按的东西。 */
export const 饮食练习的各步: 一步[] = [
  { 标题: ['第一次记饮食？', 'First time logging food?'], 目标: 主按钮 },
  { 标题: ['一起记份早餐？', 'Shall we log breakfast?'], 目标: 主按钮 },
  { 标题: ['先点早餐。', 'Tap breakfast first.'], 目标: 'dialog [data-focus="breakfast"] .meal-open' },
  { 标题: ['就这样写。', 'Just like that.'], 目标: '.meal-text button' },
  { 标题: ['粥和蛋，都找到了。', 'Found both'], 目标: 主按钮 },
  { 标题: ['差最后一下。', 'One last tap.'], 目标: 保存 },
  { 标题: ['看，早餐记下来了。', 'Look, breakfast is logged.'], 目标: 主按钮 },
  { 标题: ['不想打字？拍下来。', 'Snap it.'], 目标: '.meal-photo-add' },
  { 标题: ['把这一餐放进框里', 'frame'], 目标: '.camera-shutter' },
  { 标题: ['照片变成食物清单了。', 'Your photo is now a list'], 目标: 主按钮 },
  { 标题: ['差最后一下。', 'One last tap.'], 目标: 保存 },
  { 标题: ['这一餐记好啦', 'Meal logged'], 目标: 主按钮 },
  {
    标题: ['没吃的那顿，长按这里。', 'For a skipped meal'],
    目标: 'dialog [data-focus="lunch"] .meal-camera',
    长按: true,
  },
  { 标题: ['对，就是这样。', 'Yes, just like that.'], 目标: 主按钮 },
  { 标题: ['这一餐，拿下！', 'Meal done!'], 目标: 主按钮 },
];
