/** 老样子的说明书：后来才有的列表都缺着。 */
export const 老样子的说明书 = {
  ...{ schemaVersion: 1, periodNumber: 2, status: 'draft', createdAt: 0, mode: 'full', situation: '偏油' },
  ...{ categories: [], sources: [], causes: [], goals: [], weekSchedule: [], lifestyle: [], supplements: [] },
  ...{ alternation: '', prerequisites: '', expectations: [], cautions: { emergency: [], stop: [], hospital: [] } },
  base: { coreId: '', coreVersion: 1, overlayIds: [] },
  routine: { morning: [{ id: 'am-cleanse', role: '洁面' }], evening: [] },
  assetVerdicts: [{ assetId: '甲', name: '凝胶', role: '功效', verdict: '减频' }],
};
