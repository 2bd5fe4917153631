/*
 * Tests asking for AI consent with the dialog, account and preferences replaced by mocks that
 * share one preferences object.
 */
import { expect, test, vi } from 'vitest';
import '../../../../tests/fake-service';
import { AI同意被拒错误, 征求AI同意, 确保AI同意 } from './ai-consent';

/**
 * vi.mock calls are hoisted above the imports, so the values their factories use must be hoisted
 * too.
 */
const { 回答, 偏好 } = vi.hoisted(() => ({
  回答: vi.fn<(根: unknown, 标题: string, 消息: string) => Promise<boolean>>(),
  偏好: {},
}));
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('../kit/sheets/confirm-dialog', () => ({ 显示应用确认框: 回答 }));
vi.mock('../navigation/router', () => ({ 获得路由影子: () => null }));
vi.mock('../session/current-user', () => ({ 获得当前用户id: () => '甲' }));
vi.mock('../session/preferences', () => ({
  读取本机偏好: () => 偏好,
  更新账号偏好: (_用户id: string, 改动: object) => Object.assign(偏好, 改动),
}));

test('拒绝时“确保”抛出，“征求”答 false；同意过就不再问，所以每次都把管着的说全', async () => {
  回答.mockResolvedValue(false);
  await expect(确保AI同意('skin')).rejects.toThrow(AI同意被拒错误);
  await expect(征求AI同意('skin')).resolves.toBe(false);
  回答.mockResolvedValueOnce(true);
  await 确保AI同意('chat');
  await expect(征求AI同意('chat')).resolves.toBe(true);
  // Two refusals and one acceptance open the dialog; the fourth call finds the stored consent and
  // does not ask.
  expect(回答).toHaveBeenCalledTimes(3);
  for (const [, , 消息] of 回答.mock.calls) expect(消息).toMatch(/面部、食物和产品照片.*档案.*聊天和通话/s);
});
