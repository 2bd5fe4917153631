import type { 词条表 } from './row';

/** 装备之间的搭配提醒；原文来自规则表。 */
export const 搭配规则词条 = {
  'A 醇 × 果酸': 'Retinol × AHA',
  '刺激可能叠加。': 'Irritation may add up.',
  '建议隔天交替或早晚分开，并观察皮肤反应。':
    'Alternate days or split them between morning and night, and watch how your skin reacts.',
  'A 醇 × 水杨酸': 'Retinol × Salicylic acid',
  '同时使用可能增加屏障刺激。': 'Using both at once may irritate your skin barrier.',
  '建议分开使用并逐步建立耐受。': 'Use them apart and build tolerance step by step.',
  'A 醇 × 维 C': 'Retinol × Vitamin C',
  '部分配方同用时可能增加刺激。': 'Some formulas irritate more when used together.',
  '可考虑早 C 晚 A，并根据耐受调整频率。':
    'Try vitamin C in the morning and retinol at night, as often as your skin is happy with.',
  'A 醇 × 过氧化苯甲酰': 'Retinol × Benzoyl peroxide',
  '两者可能相互影响并增加刺激。': 'They may interfere with each other and irritate more.',
  '建议隔天交替；处方用药请先咨询医生或药师。':
    'Alternate days. For prescription products, ask a doctor or pharmacist first.',
  '果酸 × 水杨酸': 'AHA × Salicylic acid',
  '去角质作用可能叠加。': 'Exfoliation may add up.',
  '注意降低频率并避免同一时段叠加。': 'Use them less often and never in the same routine.',
  '磨砂 × A 醇': 'Scrub × Retinol',
  '物理摩擦和活性成分可能共同增加刺激。': 'Scrubbing and active ingredients may irritate together.',
  '使用 A 醇期间建议暂停磨砂。': 'Pause scrubs while you use retinol.',
  '钙 × 铁': 'Calcium × Iron',
  '同服可能影响吸收。': 'Taken together, they may be absorbed less well.',
  '建议间隔两小时以上，具体服法请咨询医生或药师。':
    'Take them at least two hours apart. Ask a doctor or pharmacist how to take them.',
  '钙 × 锌': 'Calcium × Zinc',
  '大剂量同服可能影响吸收。': 'Large doses together may be absorbed less well.',
  '建议错开服用。': 'Take them at different times.',
  '铁 × 锌': 'Iron × Zinc',
  '同服可能存在吸收竞争。': 'Taken together, they may compete for absorption.',
  '建议分早晚使用。': 'Take one in the morning and one at night.',
  '口服维A酸 × 外用A醇': 'Oral retinoid × Retinol',
  '叠加可能显著增加刺激。': 'Together they may irritate far more.',
  '请遵循处方医生指导，不要自行停药或调整剂量。':
    'Follow your prescribing doctor. Don’t stop or change the dose on your own.',
  '口服维A酸 × 果酸': 'Oral retinoid × AHA',
  '叠加可能增加屏障刺激。': 'Together they may irritate your skin barrier.',
  '使用方案请咨询处方医生或药师。': 'Ask your prescribing doctor or pharmacist how to use them.',
  '口服维A酸 × 水杨酸': 'Oral retinoid × Salicylic acid',
  '口服维A酸 × 维生素A': 'Oral retinoid × Vitamin A',
  '不要一起吃，维生素A容易过量。': 'Don’t take them together: it can add up to too much vitamin A.',
  '维生素A先停，今天就问医生。': 'Leave out the vitamin A, and ask your doctor today.',
} satisfies 词条表;
