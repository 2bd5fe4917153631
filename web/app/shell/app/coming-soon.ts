import { 素材地址 } from '../../../toolkit/assets';
import { 文本按钮 } from '../../../toolkit/buttons';
import { 双语 } from '../../../toolkit/texts/pair';
import { 是主栏页面, type 页面名 } from '../navigation/page-ids';
import { 即将开放页, type 去处 } from './coming-soon-page';
import type { 建页面 } from './page-table';

type 文案 = readonly [中文: string, 英文: string];
type 预告 = {
  标题: 文案;
  说明: 文案;
  图: string;
  物件?: string;
  /** 别的页面指向它时的一句话。 */
  简介?: 文案;
  去处?: readonly 未做页面[];
};
export type 未做页面 = Exclude<页面名, 'home' | 'protocol'>;

/** 还没有做好的页面；做好一页，就从这里去掉一页。 */
const 预告们: Record<未做页面, 预告> = {
  diet: {
    标题: ['饮食', 'Food'],
    说明: ['拍一张照片，这一餐就记好了。', 'Snap a photo and your meal is logged.'],
    图: 素材地址('绒豆', '微笑'),
    物件: 素材地址('计划类别', '饮食'),
    去处: ['gear'],
  },
  gear: {
    标题: ['装备库', 'My products'],
    说明: ['拍下手上的护肤品，Mirvo 帮你排好怎么用。', 'Snap what you own and Mirvo plans how to use it.'],
    图: 素材地址('绒豆', '坐着'),
    物件: 素材地址('清单', '面霜'),
    简介: ['手上的护肤品和补剂', 'The skincare and supplements you own'],
  },
  'skin-test': {
    标题: ['肤质测试', 'Skin test'],
    说明: [
      '拍一张照片，或对着图片选一选，大约一分钟。',
      'Take a photo or match a few pictures. It takes about a minute.',
    ],
    图: 素材地址('绒豆', '惊讶'),
    物件: 素材地址('清单', '相机'),
    简介: ['一分钟认识自己的皮肤', 'Get to know your skin in a minute'],
  },
  memory: {
    标题: ['绒豆的小窝', 'The bean’s nest'],
    说明: ['你吃什么，绒豆就吃什么；你照顾好自己，它也精神。', 'Your bean eats what you eat, and thrives when you do.'],
    图: 素材地址('绒豆', '坐着'),
    去处: ['wardrobe', 'cabinet', 'memory-book'],
  },
  wardrobe: {
    标题: ['衣柜', 'Wardrobe'],
    说明: ['开出来的造型会挂在这里，随时给绒豆换上。', 'The looks you unbox hang here, ready for your bean.'],
    图: 素材地址('绒豆', '头像'),
    简介: ['给绒豆换一身造型', 'Pick a new look for your bean'],
  },
  cabinet: {
    标题: ['展柜', 'Cabinet'],
    说明: [
      '守住约定的日子攒成盲盒，开出的伙伴住在这里。',
      'Kept promises fill blind boxes. Everyone you unbox lives here.',
    ],
    图: 素材地址('绒豆', '抱盒'),
    简介: ['开出的伙伴都住在这里', 'Home of every figure you unbox'],
  },
  'memory-book': {
    标题: ['记忆宇宙', 'Memory universe'],
    说明: [
      'Mirvo 记得的事会变成星星，你可以随时改正或删除。',
      'What Mirvo remembers becomes a star you can always edit or delete.',
    ],
    图: 素材地址('绒豆', '捧星'),
    简介: ['Mirvo 记得的关于你的事', 'What Mirvo remembers about you'],
  },
  chat: {
    标题: ['和 Mirvo 聊聊', 'Talk to Mirvo'],
    说明: ['护肤、饮食、心情，都可以和我说。', 'Skin, food or feelings: tell me anything.'],
    图: 素材地址('绒豆', '微笑'),
  },
  profile: {
    标题: ['我的', 'Me'],
    说明: ['你的档案、提醒和设置会放在这里。', 'Your profile, reminders and settings will live here.'],
    图: 素材地址('绒豆', '头像'),
    去处: ['journey', 'guide'],
  },
  journey: {
    标题: ['我的小小变化', 'My little shift'],
    说明: ['记下现在的感受，过些日子再回来看看。', 'Note how you feel now, then come back to see what changed.'],
    图: 素材地址('绒豆', '记笔记'),
    简介: ['隔一阵子，回头看看自己', 'Look back at yourself now and then'],
  },
  guide: {
    标题: ['认识绒豆协议', 'Meet Mirvo'],
    说明: ['一步步看看每天怎么用，随时可以离开。', 'A short tour of daily life here. Leave whenever you like.'],
    图: 素材地址('绒豆', '跳起'),
    简介: ['一步步看看能做什么', 'A short tour of what it can do'],
  },
};

const 列出去处 = (页面们: readonly 未做页面[]): 去处[] =>
  页面们.map((页面) => {
    const { 标题, 说明, 简介 = 说明, 图, 物件 = 图 } = 预告们[页面];
    return { 页面, 名称: 标题, 说明: 简介, 图: 物件 };
  });

export const 预告页面 =
  (页面: 未做页面): 建页面 =>
  (上下文, { 退出登录 }) => {
    const { 标题, 去处 = [], ...预告 } = 预告们[页面];
    // 别的设置可以等，换个人登录不能等。
    const 结尾 =
      页面 === 'profile'
        ? [
            new 文本按钮({
              文本: 双语('退出登录', 'Sign out'),
              宿主样式: { alignSelf: 'center' },
              点击处理函数: 退出登录,
            }),
          ]
        : [];
    return new 即将开放页({ 上下文, 是主栏: 是主栏页面(页面), 标题, 预告, 去处: 列出去处(去处), 结尾 });
  };
