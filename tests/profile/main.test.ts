/*
 * Edits a profile sheet by sheet, then reads the stored records back and compares them with what
 * was typed. Each successful save waits for its sheet to close before the next edit begins. The
 * last part changes the phone number and logs in with the new one, expecting the same user id.
 */
import { expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 依次按, 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 提示了 } from '../notices.ts';
import { 丢一次回答, 存好, 宽图, 打开, 选文件 } from './steps.ts';

const 旅程 = 准备旅程();

test('每一项都改得了，都到了服务上；不合格的不存；换过的号码能登录，别人的号码绑不上', async () => {
  const { 页, 读, userId } = await 打开(旅程);
  const 错误们 = 收集错误(页);
  await 页.getByTitle('修改昵称').click();
  // One character over the limit of 40, so the sheet stays open and the next fill reuses it.
  await 页.getByLabel('输入昵称').fill('豆'.repeat(41));
  await 按(页, '保存');
  await 提示了(页, '昵称最多 40 个字');
  await 页.getByLabel('输入昵称').fill('  小豆 ');
  await 存好(页);
  await 按(页, /^体重/);
  await 页.getByRole('textbox').fill('61.5kg');
  await 存好(页);
  await 页.getByRole('radio', { name: '身体' }).press('ArrowRight');
  await 按(页, /^过敏/);
  await 按(页, '有过敏：');
  await 页.getByLabel('具体过敏物').fill('花生');
  // 存着的时候往下写的不会送出去，所以写不进去。
  let 放行 = () => {};
  // The promise callback runs at once, so `放行` is already the real release function before the
  // route below can wait on it.
  const 扣着 = new Promise<void>((好) => (放行 = 好));
  await 页.route('**/database*', (路) => 扣着.then(() => 路.fallback()));
  await 按(页, '保存');
  await 页.locator('[inert] input').waitFor();
  放行();
  await 说了(页, '现在的计划还不知道这件事');
  await 说了(页, /^你写了“花生”/);
  await 按(页, '以后再说');
  await 页.getByRole('radio', { name: '健康' }).check();
  await 按(页, /^(设置|修改)生理期$/);
  await 页.getByLabel('周期规律吗').selectOption('irregular');
  await 页.locator('input[type=date]').fill('2026-01-02');
  await 存好(页);
  expect(await 读('user_menstrual_cycles')).toMatchObject([{ startDate: '2026-01-02' }]);
  await 按(页, '意见反馈');
  await 页.getByLabel('请描述遇到的问题或建议').fill('很好');
  // Nothing is typed after reopening, yet the stored record has this text, so the draft must
  // outlive cancelling.
  await 依次按(页, '取消', '意见反馈');
  await 选文件(页, '选择图片', 宽图);
  await 选文件(页, '选择图片', 宽图);
  await 说了(页, '已选择 2 张图片');
  // Two images are already chosen and four more are offered; the record read below holds three.
  await 选文件(页, '选择图片', Array(4).fill(宽图));
  await 存好(页, '提交');
  expect(await 读('user_profiles')).toMatchObject([
    {
      nickname: '小豆',
      weight: 61.5,
      allergies: '花生',
      baumannType: expect.any(String),
      menstrual: { cycleRegularity: 'irregular' },
      // 计划和说明书旧了没有，看它们。
      profileDataChangedAt: expect.any(Number),
      fieldUpdatedAt: { weight: expect.any(Number), allergies: expect.any(Number), menstrual: expect.any(Number) },
    },
  ]);
  expect(await 读('user_feedback')).toMatchObject([{ content: '很好', images: { length: 3 } }]);

  await 按(页, '账户与设置');
  await 按(页, /^手机号/);
  const 绑 = async (号码: string) => {
    await 页.getByLabel('新手机号').fill(号码);
    await 按(页, '发送验证码');
    await 页.getByLabel('短信验证码').waitFor();
    await 按(页, '确认更换');
  };
  await 绑('13800000003');
  await 提示了(页, '这个手机号已绑定其他账号');
  // Compared before an answer is dropped on purpose, so errors caused by that do not count here.
  expect(错误们).toEqual([]);
  await 丢一次回答(旅程.站点, 'me/phone/confirm');
  await 绑('13900001234');
  await 说了(页, '139****1234');
  const phone = '13900001234';
  const { data: 码 } = await 旅程.站点.请求<{ testCode: string; verificationId: string }>('auth/phone', { phone });
  const { data } = await 旅程.站点.请求<{ token: string }>('auth/sms/verify', {
    phone,
    code: 码.testCode,
    verificationId: 码.verificationId,
    timeZone: 'Asia/Shanghai',
  });
  expect((await 旅程.站点.请求<{ id: string }>('me', {}, data.token)).data.id).toBe(userId);
});
