/*
 * Checks the profile rules with plain values: period form validation and storage, merging with
 * changes made elsewhere, avatar cropping and BMI classes. The cases sit on or near the limits,
 * where a small change in the rules would show.
 */
import { expect, test } from 'vitest';
import { 写成周期资料, type 周期表单, 改进周期资料, 检查周期表单, 计算BMI, 计算裁剪 } from './rules';

const 表单: 周期表单 = {
  规律性: 'regular',
  开始日期: '2026-03-01',
  经期天数: 5,
  周期天数: 28,
  跳过细节: false,
  程度: { dysmenorrheaLevel: 'mild', moodFluctuationLevel: 'unknown', periodAcneLevel: 'unknown' },
  帮助: ['diet'],
};

test.each<[Partial<周期表单>, string | null]>([
  [{}, null],
  [{ 规律性: 'unknown' }, '请选择'],
  [{ 开始日期: '2026-03-02' }, '上次'],
  [{ 经期天数: null }, '平均经期'],
  [{ 周期天数: 20 }, '平均周期'],
  [{ 周期天数: 28.5 }, '平均周期'],
  [{ 规律性: 'stress_dependent', 周期天数: null }, null],
  [{ 规律性: 'opt_out', 开始日期: '', 经期天数: null }, null],
])('周期表单 %o', (改动, 开头) => {
  // Compares just the start of the message. For an expected null, slice gets no end and returns
  // the full text, so an unexpected error still fails.
  expect(检查周期表单({ ...表单, ...改动 }, '2026-03-01')?.slice(0, 开头?.length) ?? null).toBe(开头);
});

test('不记录就什么细节也不留；没答的程度是空的', () => {
  expect(写成周期资料(表单)).toMatchObject({
    averageCycleLength: 28,
    dysmenorrheaLevel: 'mild',
    periodAcneLevel: null,
  });
  expect(写成周期资料({ ...表单, 规律性: 'opt_out' })).toMatchObject({
    enabled: false,
    averageCycleLength: null,
    averagePeriodDuration: null,
    dysmenorrheaLevel: null,
    helpPreferences: [],
  });
});

test('表单开着时别处改过的留着，自己动过的才写', () => {
  const 新的 = 写成周期资料(表单);
  const 打开时的 = { ...新的, averageCycleLength: 30, helpPreferences: ['diet'] };
  // The severity and the emptied list stand for edits made elsewhere; both must survive, while the
  // cycle length of 28 must win.
  const 现在的 = { ...打开时的, dysmenorrheaLevel: 'severe', helpPreferences: [] };
  expect(改进周期资料(新的, 打开时的, 现在的)).toEqual({ ...现在的, averageCycleLength: 28 });
  expect(改进周期资料(新的, null, null)).toEqual(新的);
});

test('宽的照片：高正好填满，怎么拖也不露边', () => {
  const 图 = { width: 1000, height: 500 };
  // The scale is 640 / 500 = 1.28, giving 1280 by 640. That leaves 320 on either side and nothing
  // vertically.
  expect(计算裁剪(图, 1, 9999, -9999)).toEqual({ w: 1280, h: 640, dx: 320, dy: 0 });
  expect(计算裁剪(图, 2, -9999, 9999)).toMatchObject({ dx: -960, dy: 320 });
});

// At 200 cm the weight is divided by 4. 73.9 gives 18.475, rounded to 18.5 and so 理想; 73.7 rounds
// to 18.4.
test.each([
  [73.7, true, '偏瘦'],
  [73.9, true, '理想'],
  [95.9, true, '超重'],
  [112, true, '注意'],
  [73.7, false, null],
  [73.7, null, '待完善'],
])('BMI：%d 公斤，看等级 %s，是“%s”', (体重, 看等级, 等级) => {
  expect(计算BMI(200, 体重, 看等级).等级).toBe(等级);
});
