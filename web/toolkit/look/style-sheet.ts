export function 生成样式表(): string {
  return '';
}
