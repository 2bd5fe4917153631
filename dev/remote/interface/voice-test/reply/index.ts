/*
 * Receives a tool result as a JSON string and hands it to the user's call in progress.
 */
import * as z from 'zod';
import { Left, Right } from '../../../../../service/framework/result';
import { 造应用接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 模拟通话回传契约 } from '../../../../../web/toolkit/contracts/api/voice-call';
import { 进行中的通话 } from '../../../model/simulated-call';

const 工具结果模式 = z.object({ ToolCallID: z.string(), Content: z.string() });

/**
 * Broken JSON and a wrong shape both give null, so the caller needs one check.
 */
function 读出工具结果(json: string) {
  try {
    return 工具结果模式.parse(JSON.parse(json));
  } catch {
    return null;
  }
}

export default 造应用接口(模拟通话回传契约, async (userId, { json }) => {
  const 结果 = 读出工具结果(json);
  if (!结果) return new Left('请求无效' as const);
  // Having no call gives undefined, which ends in the same failure as a refused result.
  const 收下了 = 进行中的通话.get(userId)?.收下结果(结果.ToolCallID, 结果.Content);
  return 收下了 ? new Right({}) : new Left('没有在等这个结果' as const);
});
