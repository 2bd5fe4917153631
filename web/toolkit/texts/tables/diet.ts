import type { 词条表 } from './row';

/** 饮食记录与餐照。 */
export const 饮食词条 = {
  // 记一餐
  餐食明细: 'Meal details',
  营养数据未提供: 'No nutrition data',
  ' · 估算值，可修改': ' · estimate, editable',
  热量: 'Calories',
  食物名称: 'Food name',
  份量: 'Amount',
  估算热量: 'Estimated calories',
  请检查份量与热量: 'Check the amount and calories',
  '请输入大于 0 的份量和不小于 0 的热量。': 'Enter an amount above 0 and calories of 0 or more.',
  '这项未保存，请重试。': 'This one was not saved. Please try again.',
  保存所选食物: 'Save selected foods',
  'AI 正在解析饮食描述…': 'AI is working out what you ate…',
  '正在展开这份练习餐…': 'Laying out the practice meal…',
  '没有找到食物，请换种描述。': 'No food found. Try describing it another way.',
  '处理失败，请稍后重试。': 'That did not work. Please try again later.',
  燕麦粥: 'Oatmeal',
  水煮蛋: 'Boiled egg',
  全麦吐司: 'Whole-wheat toast',
  鸡蛋: 'Egg',
  牛奶: 'Milk',
  香蕉: 'Banana',
  果汁饮料: 'Fruit drink',

  // 语音输入
  '当前浏览器不支持语音输入，请直接输入食物描述。':
    'This browser does not support voice input. Please type what you ate.',
  '正在听，请说出你吃了什么…': 'Listening. Tell me what you ate…',
  '没有听清，请重试或直接输入。': 'I did not catch that. Try again or type it.',

  // 餐照
  餐照: 'Meal photo',
  历史餐照: 'Past meal photo',
  餐照正在上传: 'Uploading meal photo',
  封面: 'Cover',
  设为封面: 'Use as cover',
  '＋\n拍照': '＋\nPhoto',
  需联网: 'Offline',
  '餐照上传和AI识别需要联网，当前可以手动记录食物。':
    'Meal photos and AI recognition need a connection. You can still log food by hand.',
  '正在识别餐照中的食物…': 'Finding the food in your photo…',
  '可补充文字(回车识别)': 'Add a note (Enter to recognize)',
  照片识别失败: 'The photo could not be recognized',
  '没有识别到可确认的食物，请重试或手动录入。': 'No food was found. Try again or log it by hand.',
  '；已识别的食物请确认。': '. Please confirm the foods that were found.',
} satisfies 词条表;
