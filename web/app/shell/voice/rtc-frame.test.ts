/*
 * Pins down the binary frame format byte by byte, then feeds good and damaged frames to the parser
 * and records which handlers it calls. It also checks that long tool results are cut by bytes at a
 * character boundary.
 */
import { expect, test } from 'vitest';
import { 截断工具结果内容, 编码RTC二进制消息, 编码工具结果消息, 解析RTC二进制消息 } from './rtc-frame';

function 收(帧: ArrayBuffer): unknown[] {
  const 收到: unknown[] = [];
  // Each handler records its own name with its data, so an empty list shows that no handler ran.
  const 记 = (名: string) => (数据: unknown) => 收到.push([名, 数据]);
  解析RTC二进制消息(帧, { 阶段: 记('阶段'), 字幕: 记('字幕'), 工具调用: 记('工具') }, '我');
  return 收到;
}
const 帧 = (标签: string, 正文: unknown) => 编码RTC二进制消息(标签, JSON.stringify(正文));

test('帧的每一个字节', () => {
  // The label is padded with two zero bytes, and the length is 4 because é takes two bytes beside
  // the two quotes.
  expect([...new Uint8Array(编码RTC二进制消息('fu', '"é"'))]).toEqual([102, 117, 0, 0, 0, 0, 0, 4, 34, 195, 169, 34]);
  const 结果 = new Uint8Array(编码工具结果消息('t', '好'));
  expect(new TextDecoder().decode(结果.subarray(8))).toBe('{"ToolCallID":"t","Content":"好"}');
});

test.each<[string, ArrayBuffer, unknown[]]>([
  ['阶段', 帧('conv', { Stage: { Code: 3 } }), [['阶段', { code: 3 }]]],
  [
    '没有署名的字幕算智能体的',
    帧('subv', {
      data: [
        { text: 'a', definite: true },
        { text: 'b', userId: '我' },
      ],
    }),
    [
      ['字幕', { text: 'a', isFinal: true, isBot: true }],
      ['字幕', { text: 'b', isFinal: false, isBot: false }],
    ],
  ],
  [
    '工具',
    帧('tool', { tool_calls: [{ id: '1', function: { name: 'n', arguments: '{}' } }] }),
    [['工具', { toolCallId: '1', name: 'n', arguments: '{}' }]],
  ],
  [
    '后面多出的字节不管',
    new Uint8Array([...new Uint8Array(帧('conv', { Stage: { Code: 1 } })), 9]).buffer,
    [['阶段', { code: 1 }]],
  ],
  ['说得比实际长的丢掉', 帧('conv', { Stage: { Code: 1 } }).slice(0, -1), []],
  ['不像样的丢掉', 帧('conv', { Stage: 1 }), []],
  ['不是 JSON 的丢掉', 编码RTC二进制消息('conv', '{'), []],
  ['没听过的丢掉', 帧('what', {}), []],
  ['太短的丢掉', new ArrayBuffer(7), []],
])('%s', (_名, 内容, 预期) => {
  expect(收(内容)).toEqual(预期);
});

test('工具结果按字节截断，不切开字', () => {
  // 护 takes 3 bytes, so 200 of them fill the limit of 600 exactly.
  expect(截断工具结果内容('护'.repeat(300))).toBe('护'.repeat(200));
  // 599 + 3 is 602, so the last character goes whole.
  expect(截断工具结果内容(`${'a'.repeat(599)}护`)).toBe('a'.repeat(599));
  expect(截断工具结果内容('a'.repeat(600))).toHaveLength(600);
});
