const 健康紧急关键词 = [
  ...['呼吸困难', '喘不过气', '喉咙肿', '失去意识', '昏迷', '胸痛', '剧烈疼痛', '严重不适', '严重过敏', '全身起疹'],
  ...['脸部肿胀', 'trouble breathing', 'shortness of breath', 'swollen throat', 'faint', 'unconscious'],
  ...['chest pain', 'severe pain', 'severe allergic reaction', 'anaphylaxis'],
];

/** 只看包不包含：宁可多提醒一次。 */
export function 是紧急情况(文字: string): boolean {
  const 小写 = 文字.toLowerCase();
  return 健康紧急关键词.some((词) => 小写.includes(词));
}
