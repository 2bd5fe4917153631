import { Database } from 'node-sqlite3-wasm';
import { expect, test } from 'vitest';
import { 写插入 } from './statements';

test('每一列都可以不填的表，什么也没填也能加一行', () => {
  const 库 = new Database();
  库.run("CREATE TABLE `a``b` (id INTEGER PRIMARY KEY, 名 TEXT DEFAULT '无')");
  for (const 数据 of [{}, { 名: '豆' }]) {
    const { sql, parameters } = 写插入('a`b', 数据);
    库.run(sql, parameters);
  }
  expect(库.all('SELECT * FROM `a``b`')).toEqual([
    { id: 1, 名: '无' },
    { id: 2, 名: '豆' },
  ]);
  库.close();
});
