import { type Kysely, sql } from 'kysely';
import { v4 as randomUUID } from 'uuid';
import type { JSON值 } from '../../../../web/toolkit/contracts/envelope';
import type { 写入 } from '../../../model/project/schema';
import { 装备在用状态Schema } from '../../../model/project/vorbel-asset-usage';
import { 装备内容指纹 } from '../../../model/project/vorbel-prescription/asset-analysis';
import { 缺分析属性 } from '../../../model/project/vorbel-prescription/attribute-analysis-rule';
import { 编码成分列, 解码成分列 } from '../asset/vorbel-asset-analysis-codec';
import { 读取用户日历 } from '../vorbel-user-calendar-service';
import { 写入自己的行, 按名查表, 换成新值, type 有主表, type 查询者 } from './own-rows';
import { 保存单行集合, 单行集合表, 是单行集合 } from './single-row-collections';
import { 保存会话, 保存协议, 保存反馈, 保存餐照, 确认用户文件 } from './vorbel-normalized-detail-write';
import { Vorbel规范读取, 餐照编号 } from './vorbel-normalized-read';
import {
  type 业务集合,
  去除字段,
  子对象,
  字符串,
  字符串数组,
  对象数组,
  布尔,
  开关,
  必填字符串,
  数字,
  文件编号,
  type 文档,
  时间文本,
} from './vorbel-normalized-tools';
