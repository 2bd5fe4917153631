/*
 * Holds two checks on accounts that run through any 客户端, so different services can be held to the
 * same answers. 核对注册和登录 covers registration, login, tokens and user settings; 核对管理 covers what an
 * administrator may do. Most cases are rows of path, body, expected answer and token, which 逐条核对
 * sends in order. The order matters, because rows build on the accounts and settings that earlier
 * rows left behind.
 */
import { SignJWT } from 'jose';
import { expect } from 'vitest';
import { 失败, type 客户端, 成功, 拒绝 } from './client';

const 密码 = 'six-or-more';

async function 登录({ 请求 }: 客户端, userName: string, userPassword = 密码): Promise<string> {
  const { 正文 } = await 请求('/api/project/login', { userName, userPassword });
  expect(正文).toEqual({ status: 'success', data: { token: expect.any(String) } });
  return (正文 as { data: { token: string } }).data.token;
}

type 用例 = [路径: string, 正文: object | string, 回答: object, 令牌?: string];

async function 逐条核对({ 请求 }: 客户端, 用例们: 用例[]): Promise<void> {
  for (const [路径, 正文, 回答, 令牌] of 用例们) {
    // Awaited one at a time since a row may depend on the one before it; the path and body name
    // the row that failed.
    await expect(请求(路径, 正文, 令牌), `${路径} ${JSON.stringify(正文)}`).resolves.toEqual(回答);
  }
}

export async function 核对注册和登录(客户端: 客户端): Promise<void> {
  // Builds one registration row; the password comes last so that most rows can use the default.
  const 注册 = (userName: string, 回答: object, userPassword = 密码): 用例 => [
    '/api/project/register',
    { userName, userPassword },
    回答,
  ];
  const 错了 = 失败('用户不存在或密码错误');
  // Names of 4 and 21 characters are refused, while 'alice' with 5 passes. Passwords are limited
  // by bytes: 密 takes three in UTF-8, so 24 of them make 72 and pass, and 25 make 75 and fail.
  // Logging in with one character more than the stored 72 bytes must fail as well, which shows
  // that the tail is not silently ignored. An unknown name and a wrong password get the same
  // answer.
  await 逐条核对(客户端, [
    ['/api/system/get-enable-registration', {}, 成功({ enable_register: true })],
    注册(' alice', 失败('用户名不能包含空格')),
    注册('', 失败('用户名不能为空')),
    注册('four', 失败('用户名过短')),
    注册('a'.repeat(21), 失败('用户名过长')),
    注册('alice', 失败('密码过短'), '12345'),
    注册('alice', 失败('密码过长'), '密'.repeat(25)),
    注册('seventy-two', 成功(), '密'.repeat(24)),
    ['/api/project/login', { userName: 'seventy-two', userPassword: `${'密'.repeat(24)}错` }, 错了],
    ...['\uFEFFalice', 'ali\0ce', 'alice\ud83d'].map((名字) => 注册(名字, 拒绝)),
    注册('alice', 成功()),
    注册('alice', 失败('用户名已存在')),
    ['/api/project/login', { userName: 'alice', userPassword: 'wrong-one' }, 错了],
    ['/api/project/login', { userName: 'nobody', userPassword: 密码 }, 错了],
    // 还没设密码的管理员，不是密码为空的管理员。
    ['/api/project/login', { userName: 'admin', userPassword: '' }, 错了],
    ['/api/project/local-login', {}, 失败('未开启本地模式')],
    ['/api/project/vorbel/auth/local-login', {}, 失败('未开启本地模式')],
    ['/api/project/is-login', {}, 成功({ isLogin: false })],
    ['/api/project/is-login', { a: 1 }, 拒绝],
    ['/api/project/is-login', [], 拒绝],
    ['/api/project/is-login', '{不是JSON', 拒绝],
    ['/api/demo/base/add', { a: 0.1, b: 0.2 }, 成功({ res: 0.1 + 0.2 })],
  ]);
  const 令牌 = await 登录(客户端, 'alice');
  const [头, 声明, 签名] = 令牌.split('.') as [string, string, string];
  // A JWT part carries no base64 padding, so the = signs are removed.
  const 无算法头 = btoa(JSON.stringify({ alg: 'none', typ: 'JWT' })).replaceAll('=', '');
  const 别处签的 = await new SignJWT(JSON.parse(atob(声明)))
    .setProtectedHeader({ alg: 'HS256', typ: 'JWT' })
    .sign(new Uint8Array(32));
  // Moves the expiry to 4e9 seconds, in the year 2096, but the old signature is kept and no longer
  // fits the claims.
  const 改过的声明 = btoa(JSON.stringify({ ...JSON.parse(atob(声明)), exp: 4e9 })).replaceAll('=', '');
  const 坏令牌们 = [别处签的, `${头}.${改过的声明}.${签名}`, `${无算法头}.${声明}.`, 'garbage'];
  // Each bad token tries to set the theme to 亮色. The later read still finds 系统, so none of them
  // wrote anything. A refused theme is checked the same way: 彩色 is rejected and 暗色 stays.
  await 逐条核对(客户端, [
    ['/api/project/is-login', {}, 成功({ isLogin: true }), 令牌],
    ['/api/demo/auth/is-login', {}, 成功({ isLogin: true }), 令牌],
    ['/api/demo/auth/login', { userName: 'alice', userPassword: 密码 }, 成功({ token: expect.any(String) })],
    ['/api/user/get-user-info', {}, 成功({ id: expect.any(String), name: 'alice', is_admin: false }), 令牌],
    ...坏令牌们.map((坏的): 用例 => ['/api/user/update-user-config', { theme: '亮色' }, 失败('未登录'), 坏的]),
    ['/api/user/get-user-info', {}, 失败('未登录')],
    ['/api/user/get-user-config', {}, 成功({ id: expect.any(String), theme: '系统' }), 令牌],
    ['/api/user/update-user-config', { theme: '暗色' }, 成功(), 令牌],
    ['/api/user/update-user-config', { theme: '彩色' }, 拒绝, 令牌],
    ['/api/user/get-user-config', {}, 成功({ id: expect.any(String), theme: '暗色' }), 令牌],
    ['/api/project/vorbel/onboarding/complete', {}, 失败('未登录')],
    ['/api/project/vorbel/onboarding/complete', {}, 成功(), 令牌],
  ]);
}

/** 接着上一串：alice 已经注册。 */
export async function 核对管理(客户端: 客户端): Promise<void> {
  // Has to come before the login below, because until now the administrator had no password to log
  // in with.
  await 客户端.重设管理员密码(密码);
  const 管理员 = await 登录(客户端, 'admin');
  const 用户 = await 登录(客户端, 'alice');
  const 只给管理员: [string, object][] = [
    ['/api/system/get-system-config', {}],
    ['/api/system/update-system-config', { enable_register: false }],
    ['/api/user-admin/update-password', { userId: '1', newPassword: 密码 }],
    ['/api/demo/crud/user/create', { name: 'x', pwd: 'x' }],
    ['/api/demo/crud/user/delete', { id: '1' }],
    ['/api/demo/crud/user/read', { page: 1, size: 10 }],
    ['/api/demo/crud/user/update', { userId: '1', newName: 'x' }],
  ];
  // Each path gives two rows, so 7 paths make 14: without a token the answer is 未登录, with alice's
  // token 非管理员. They run before any real change, and the settings read next still show
  // registration enabled.
  await 逐条核对(
    客户端,
    只给管理员.flatMap(([路径, 正文]): 用例[] => [
      [路径, 正文, 失败('未登录')],
      [路径, 正文, 失败('非管理员'), 用户],
    ]),
  );

  const 开关 = { id: 'SYSTEM_DEFAULT', is_initialized: true, enable_register: true, enable_get_interface_type: false };
  // While registration is off, even an empty name gets 注册未启用, so the switch is looked at before
  // the input. It is turned on again afterwards. The administrator may create 'Bob', although a
  // name of four letters is too short for registering oneself.
  await 逐条核对(客户端, [
    ['/api/system/get-system-config', {}, 成功(开关), 管理员],
    ['/api/system/update-system-config', {}, 失败('输入参数错误'), 管理员],
    ['/api/system/update-system-config', { enable_register: false }, 成功(), 管理员],
    ['/api/system/get-system-config', {}, 成功({ ...开关, enable_register: false }), 管理员],
    ['/api/project/register', { userName: '', userPassword: '' }, 失败('注册未启用')],
    ['/api/system/update-system-config', { enable_register: true }, 成功(), 管理员],
    ['/api/demo/crud/user/create', { name: 'Bob', pwd: 密码 }, 成功(), 管理员],
    ['/api/demo/crud/user/create', { name: 'Bob', pwd: 密码 }, 失败('用户名已存在'), 管理员],
    ['/api/demo/crud/user/create', { name: 'Eve', pwd: 'x'.repeat(73) }, 失败('密码过长'), 管理员],
    ['/api/demo/crud/user/create', { name: 'E\0ve', pwd: 密码 }, 拒绝, 管理员],
    ['/api/demo/crud/user/read', { page: 0, size: 10 }, 拒绝, 管理员],
    ['/api/demo/crud/user/read', { page: 1, size: 101 }, 拒绝, 管理员],
  ]);

  // The conditions are spread last so that a caller can replace page and size.
  const 列出 = async (条件: object) => {
    const { 正文 } = await 客户端.请求('/api/demo/crud/user/read', { page: 1, size: 10, ...条件 }, 管理员);
    return (正文 as { data: { data: { id: string; name: string }[]; total: number } }).data;
  };
  const 名字们 = async (条件: object) => (await 列出(条件)).data.map(({ name }) => name);
  const 倒序 = { orderBy: [{ field: 'name', direction: 'desc' }] };
  // Capital letters sort before small ones, so in descending order Bob comes after admin. With
  // three to a page, the second page holds just the fourth name. The filter 'b' finds Bob, so it
  // ignores case.
  await expect(名字们(倒序)).resolves.toEqual(['seventy-two', 'alice', 'admin', 'Bob']);
  await expect(名字们({ ...倒序, page: 2, size: 3 })).resolves.toEqual(['Bob']);
  await expect(列出({ filter: { name: 'b' } })).resolves.toMatchObject({ data: [{ name: 'Bob' }], total: 1 });

  const id = (await 列出({ filter: { name: 'Bob' } })).data[0]?.id ?? '';
  const 新密码 = 'another-one';
  const 改密码 = (newPassword: string, 回答: object): 用例 => [
    '/api/user-admin/update-password',
    { userId: id, newPassword },
    回答,
    管理员,
  ];
  // The refused renames come before the one that works, so each of them still meets the name Bob.
  // After the password change, the old one must no longer open the account under its new name.
  await 逐条核对(客户端, [
    ['/api/demo/crud/user/update', { userId: id, newName: 'alice' }, 失败('用户名已存在'), 管理员],
    ['/api/demo/crud/user/update', { userId: '没有', newName: 'x' }, 失败('用户不存在'), 管理员],
    ['/api/demo/crud/user/update', { userId: id, newName: '\uFEFFRobert' }, 拒绝, 管理员],
    ['/api/demo/crud/user/update', { userId: id, newName: 'Robert' }, 成功(), 管理员],
    改密码('a b', 失败('密码不能包含空格')),
    改密码('a'.repeat(33), 失败('密码过长')),
    ['/api/user-admin/update-password', { userId: '没有', newPassword: 新密码 }, 失败('用户不存在'), 管理员],
    改密码(新密码, 成功()),
    ['/api/project/login', { userName: 'Robert', userPassword: 密码 }, 失败('用户不存在或密码错误')],
  ]);

  // This token is taken before the account is deleted, to show that deletion ends a login that was
  // valid until then.
  const 离开的人 = await 登录(客户端, 'Robert', 新密码);
  await 逐条核对(客户端, [
    ['/api/demo/crud/user/delete', { id }, 成功(), 管理员],
    ['/api/project/is-login', {}, 成功({ isLogin: false }), 离开的人],
    ['/api/user/get-user-config', {}, 失败('未登录'), 离开的人],
  ]);
}
