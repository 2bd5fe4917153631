/*
 * Holds the journey's wording as Chinese and English pairs and picks a language at the moment of
 * use. The tables are keyed by direction, milestone or kind of suggestion, and their Record types
 * make a missing entry a compile error. 取候选句 looks up the direction first and then the kind, and 说
 * turns each pair into one string.
 */
import type { 旅程内容 } from '../../../toolkit/contracts/api/journey';
import { 双语, type 文案对 } from '../../../toolkit/texts/pair';

export type 方向 = 旅程内容['direction'];
export type 候选种类 = 'before' | 'after' | 'less' | 'more';

/**
 * Pairs stay unresolved in the tables and pass through here when shown, so the language is not
 * frozen at module load.
 */
export const 说 = ([中文, 英文]: 文案对): string => 双语(中文, 英文);

/**
 * The form lists its choices from these keys, so their order here is the order on screen.
 */
export const 方向们: Record<方向, 文案对> = { skin: ['皮肤', 'Skin'], rest: ['休息', 'Rest'], food: ['吃饭', 'Food'] };

/**
 * There is no entry for 0, the starting point; the page uses 7 when its milestone is 0.
 */
export const 节点文案: Record<7 | 14 | 21, { 文案: 文案对; 问题: 文案对 }> = {
  7: {
    文案: ['一周很短，也够发现一点点不同。', 'A week is short, and long enough to notice something.'],
    问题: ['这一周，哪个瞬间让你觉得还不错？', 'Which moment felt good this week?'],
  },
  14: {
    文案: ['有些小事，已经开始变得顺手。', 'Some small things are starting to come easily.'],
    问题: ['哪件小事，已经不用提醒了？', 'What no longer needs a reminder?'],
  },
  21: {
    文案: ['走到这里，回头看看出发时的自己。', 'You made it here. Look back at where you began.'],
    问题: ['想对 21 天前的自己说什么？', 'What would you tell yourself 21 days ago?'],
  },
};

/** 清单的一条候选就是整张清单，一行一项。 */
const 候选表: Record<方向, Record<候选种类, readonly 文案对[]>> = {
  skin: {
    before: [
      ['照镜子时，总先看到不满意的地方。', 'In the mirror I see the flaws first.'],
      ['瓶瓶罐罐很多，心里却没数。', 'So many bottles, and no real plan.'],
      ['想对自己的脸多一点耐心。', 'I want to be more patient with my skin.'],
    ],
    after: [
      ['慢慢来，也是在变好', 'Slow days. Still growing.'],
      ['开始喜欢镜子里的自己', 'Same face. Kinder eyes.'],
      ['步骤少了，心里稳了', 'Fewer steps. More calm.'],
    ],
    less: [
      ['挑剔自己\n跟风囤货\n带妆入睡', 'Criticizing myself\nImpulse buys\nSleeping in makeup'],
      ['用手摸脸\n频繁换产品\n和别人比', 'Touching my face\nSwitching products\nComparing'],
    ],
    more: [
      ['认真防晒\n温和清洁\n一点耐心', 'Sunscreen\nGentle cleansing\nPatience'],
      ['好好保湿\n早点睡\n夸夸自己', 'Moisture\nEarly nights\nKind words'],
    ],
  },
  rest: {
    before: [
      ['明明很累，却舍不得睡。', 'So tired, and still not going to bed.'],
      ['早上醒来，像没睡过一样。', 'I wake up feeling like I never slept.'],
      ['想给自己留一点安静的时间。', 'I want a little quiet time for myself.'],
    ],
    after: [
      ['把夜晚还给自己', 'Phone down. Night mine.'],
      ['休息，不用先挣来', 'Rest is not a reward.'],
      ['早晨变轻了一点', 'Softer nights. Lighter mornings.'],
    ],
    less: [
      ['睡前刷手机\n硬撑\n下午的咖啡', 'Bedtime scrolling\nPushing through\nLate coffee'],
      ['再看一集\n把工作带上床\n自责', 'One more episode\nWork in bed\nGuilt'],
    ],
    more: [
      ['早点关灯\n深呼吸\n发会儿呆', 'Lights out earlier\nDeep breaths\nDoing nothing'],
      ['晨光\n散步\n慢一点', 'Morning light\nWalks\nSlowing down'],
    ],
  },
  food: {
    before: [
      ['忙起来，就随便对付一口。', 'When I’m busy I eat whatever is there.'],
      ['总是忘了吃早饭。', 'I keep skipping breakfast.'],
      ['想好好吃饭，不再为此内疚。', 'I want to eat well, without the guilt.'],
    ],
    after: [
      ['好好吃饭，是件大事', 'Real meals. Real energy.'],
      ['从一顿早饭开始', 'It began with breakfast.'],
      ['吃得慢了，也更香了', 'Slower bites. Better days.'],
    ],
    less: [
      ['跳过早饭\n边吃边忙\n内疚', 'Skipped breakfasts\nDesk lunches\nGuilt'],
      ['深夜外卖\n含糖饮料\n狼吞虎咽', 'Midnight takeout\nSugary drinks\nRushing'],
    ],
    more: [
      ['一顿热饭\n蔬菜水果\n多喝水', 'Warm meals\nFruit and greens\nWater'],
      ['自己下厨\n细嚼慢咽\n和人一起吃', 'Home cooking\nSlow bites\nShared tables'],
    ],
  },
};

/**
 * For example 'less' with 'skin' yields two strings of three lines each. The 'after' sentences are
 * offered for the title as well as for the feeling, so they also have to stay within the title
 * limit.
 */
export const 取候选句 = (种类: 候选种类, 方向: 方向): string[] => 候选表[方向][种类].map(说);
