/** {name} 是用户，{food} 是一道菜，{cups} 是喝了几杯。 */
export const 日记句库 = {
  开头: {
    中: [
      '今天是和{name}在一起的一天。',
      '{name}回来啦，我在小窝里等你。',
      '今天的小窝亮亮的。',
      '{name}，今天也辛苦啦。',
    ],
    英: [
      'Another day with {name}.',
      '{name} is back, I waited right here.',
      'The nest felt bright today.',
      'Thanks for today, {name}.',
    ],
  },
  拍了饭: {
    中: [
      '{name}今天吃了{food}，我也跟着满足。',
      '{food}看起来好香，{name}吃得很认真。',
      '{name}给我看了{food}，肚子咕噜一声。',
      '今天的{food}，我记在小本本上了。',
    ],
    英: [
      '{name} had {food} today and I felt full too.',
      '{food} looked yummy, {name} ate so well.',
      '{name} showed me {food} and my tummy rumbled.',
      "I wrote today's {food} in my little book.",
    ],
  },
  没拍饭: {
    中: [
      '今天没看到{name}拍饭，我有点饿。',
      '肚子空空的，不知道{name}吃了没有。',
      '今天一口饭都没喂我……',
      '我把碗擦得亮亮的，等了一天。',
    ],
    英: [
      'No meal photos from {name} today, I got hungry.',
      'My tummy was empty, did {name} eat?',
      'Nothing fed to me today...',
      'I polished my bowl and waited all day.',
    ],
  },
  水够: {
    中: [
      '{name}喝了{cups}杯水，我的脸润润的。',
      '{cups}杯水下肚，今天气色不错。',
      '喝水{cups}杯，真棒！',
      '水喝够了，我也不干啦。',
    ],
    英: [
      '{name} drank {cups} cups, my face felt dewy.',
      '{cups} cups of water, nice glow today.',
      '{cups} cups, well done!',
      'Enough water, so I was not dry.',
    ],
  },
  水少: {
    中: [
      '今天只喝了{cups}杯水，我有点干干的。',
      '水喝得少，嘴巴都有点起皮了。',
      '明天多喝一点水好不好？',
      '{cups}杯水有点少，我偷偷看了好几次水杯。',
    ],
    英: [
      'Only {cups} cups today, I felt a bit dry.',
      'Not much water, my lips got dry.',
      'Maybe more water tomorrow?',
      '{cups} cups is a little low, I kept looking at the glass.',
    ],
  },
  护肤了: {
    中: [
      '护肤做完啦，{name}香香的。',
      '今天的护肤一步没落，我给你鼓掌。',
      '擦完防晒，我们都安心了。',
      '睡前护肤打卡成功。',
    ],
    英: [
      'Skincare done, {name} smells nice.',
      'Not one step skipped today, I clapped for you.',
      'Sunscreen on, we both feel safe.',
      'Bedtime skincare checked in.',
    ],
  },
  没护肤: {
    中: [
      '今天没护肤，我有点委屈。',
      '脸上有点闷闷的，护肤还没做呢。',
      '没关系，明天我们补上。',
      '我偷偷担心了一下{name}的皮肤。',
    ],
    英: [
      'No skincare today, I felt a bit sad.',
      'My face felt stuffy, skincare was missed.',
      'It is okay, we can catch up tomorrow.',
      "I secretly worried about {name}'s skin.",
    ],
  },
  没打卡: {
    中: [
      '今天{name}没有来打卡，小窝有点冷。',
      '灯串都暗了，我等了好久。',
      '{name}不在的这一天，我一直看着门口。',
      '没关系，我还在这里，慢慢来。',
    ],
    英: [
      '{name} did not check in today and the nest felt cold.',
      'The lights went dim and I waited a long time.',
      'I kept watching the door while {name} was away.',
      'It is okay, I am still here. Take your time.',
    ],
  },
};
