import type { Page } from 'playwright';

type 范围 = Pick<Page, 'getByRole' | 'getByText'>;

export const 按钮 = (范围: 范围, name: string | RegExp) => 范围.getByRole('button', { name, exact: true });

/** 几层里有同名的按钮时，按最上面那层的。 */
export const 按 = (范围: 范围, 名: string | RegExp): Promise<void> => 按钮(范围, 名).last().click();

export const 说了 = (范围: 范围, 文字: string | RegExp): Promise<void> =>
  范围.getByText(文字, { exact: true }).first().waitFor();

export async function 依次按(范围: 范围, ...名们: (string | RegExp)[]): Promise<void> {
  for (const 名 of 名们) await 按(范围, 名);
}
