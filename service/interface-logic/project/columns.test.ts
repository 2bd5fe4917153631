/*
 * Runs the migrations on an in-memory database and checks that the columns named in the two
 * mapping tables exist there.
 */
import { expect, test } from 'vitest';
import { 创建文件数据库适配器 } from '../../../dev/remote/database';
import { 偏好开关表 } from '../../../web/toolkit/contracts/account';
import { 数据库管理器 } from '../../model/database/manager';
import { 迁移到最新 } from '../../model/database/migrate';
import { 浏览器迁移列表 } from '../../model/project/migrations';
import { 单行集合表 } from './normalized/single-row-collections';

test('写在表里的每一列，迁移都建过', async () => {
  const db = new 数据库管理器(() => 创建文件数据库适配器(':memory:')).获得句柄();
  await 迁移到最新(db, 浏览器迁移列表);
  const 建过的 = new Set(
    (await db.introspection.getTables()).flatMap(({ name, columns }) => columns.map((列) => `${name}.${列.name}`)),
  );
  // Names carry their table, as in vorbel_diet_record.meal, so a column of the same name in
  // another table cannot hide a missing one.
  const 要的 = [
    ...Object.values(单行集合表).flatMap(({ 表, 列 }) => Object.values(列).map(([名]) => `${表}.${名}`)),
    ...Object.values(偏好开关表).map(({ 列 }) => `user.${列}`),
  ];
  expect(要的.filter((列) => !建过的.has(列)).map((列) => `${列}: add a migration`)).toEqual([]);
});
