/*
 * Drives the chat page in a browser and checks two sides of every turn: the bubbles the user sees
 * and the conversations and diet records held by the server. A new token is fetched into 令牌 before
 * each test, and the small readers below use it to look at the server directly. Tests usually set
 * a scenario or a fault rule, open the page, send text and then poll, because a reply can be on
 * screen before the conversation is stored. Consent to AI has to be recorded before an ordinary
 * question can go out, which is why most tests store it before opening the page.
 */
import type { Page } from 'playwright';
import { beforeEach, expect, test } from 'vitest';
import { 提取聊天记忆契约, 聊天契约, 聊天结果契约 } from '../../web/toolkit/contracts/api/chat.ts';
import { 过程状态词条 } from '../../web/toolkit/texts/tables/chat-progress.ts';
import { 星球 } from '../call/steps.ts';
import { 回到前台, 扣住回答, 拦在路上, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 发, 同意AI, 放一段对话, 数伙伴记的, 能发了, 读对话, 输入框 } from './steps.ts';

const 旅程 = 准备旅程();
const 米饭 = '我中午吃了一碗米饭';
let 令牌: string;

beforeEach(async () => {
  令牌 = (await 旅程.站点.账号('mid-plan')).token;
});

/**
 * Reads the server instead of the page, so a meal logged twice counts as 2 even if one card is
 * drawn.
 */
const 伙伴记的 = () => 数伙伴记的(旅程.站点, 令牌);
const 对话们 = () => 读对话(旅程.站点, 令牌);
/**
 * One number per stored conversation: [2] is a single conversation with one question and one
 * answer, [2, 4] is two conversations. The length of the array shows an unwanted split, the
 * numbers show lost or doubled messages.
 */
const 各段条数 = async () => (await 对话们()).map(({ messages }) => messages.length);
/**
 * Takes the bubbles as they are at that moment, without waiting. While the page may still change,
 * wrap the call in expect.poll.
 */
const 气泡们 = (页: Page) => 页.locator('.chat-bubble').allTextContents();
const 记好了 = (页: Page) => 说了(页, /^米饭记到午餐里了.*kcal。$/);

/**
 * Consent is stored before the page loads, so the first message is not held up by the consent
 * question.
 */
async function 打开(): Promise<Page> {
  await 同意AI(旅程.站点, 令牌);
  return 旅程.打开('/#chat', { 令牌 });
}

test('半路关掉再打开：问题一遍，回答一遍，饭也只记一遍', async () => {
  await 旅程.站点.控制('scenarios', { scenario: 'chat-slow' });
  const 旧页 = await 打开();
  await 发(旧页, 米饭);
  await 说了(旧页, '查看饮食记录');
  // The new page comes from the same browser context, so it shares localStorage with the one about
  // to close. A fresh context would not even have the login.
  const 页 = await 旧页.context().newPage();
  await 旧页.close();
  await 页.goto('/#chat');
  await 记好了(页);
  await expect.poll(各段条数).toEqual([2]);
  // By now the turn is finished and stored, so this second load checks that a completed answer is
  // not added again.
  await 页.reload();
  await 记好了(页);
  await expect.poll(() => 气泡们(页)).toHaveLength(2);
  expect(await 伙伴记的()).toBe(1);
});

test('翻开旧的一段记一餐，没等到回答就刷新：回到那一段，一问一答，还能撤销', async () => {
  await 放一段对话(旅程.站点, 令牌, '旧的', 2, Date.now() - 3 * 86_400_000);
  await 放一段对话(旅程.站点, 令牌, '今天的', 2);
  await 旅程.站点.控制('scenarios', { scenario: 'chat-slow' });
  const 页 = await 打开();
  await 能发了(页);
  await 按(页, '历史对话');
  await 按(页, /^旧的/);
  await 页.locator('.chat-history').waitFor({ state: 'detached' });
  await 发(页, 米饭);
  await 说了(页, '查看饮食记录');
  await 页.reload();
  await 说了(页, '旧的 2');
  await 按(页, '撤销');
  await expect.poll(伙伴记的).toBe(0);
  // The reopened conversation grows from 2 messages to 4 and the other stays at 2. Sorting keeps
  // the check independent of the order in which the server lists them.
  await expect.poll(async () => (await 各段条数()).toSorted()).toEqual([2, 4]);
  expect(await 气泡们(页)).toHaveLength(4);
});

test('存得慢，问完一句又问一句就刷新：两问两答都在，按先后', async () => {
  // Each matching database request takes 1.5 seconds longer, so the second question can be asked
  // while the first turn is still being saved.
  await 旅程.站点.控制('rules', { path: 'database', fault: 'delay', delay: 1500 });
  const 页 = await 打开();
  await 发(页, '今晚做什么');
  await 说了(页, /^计划第 4 天/);
  // 还没到服务那里的一问，刷新就真的没了。
  const 送出了 = 页.waitForRequest((请求) => 请求.postDataJSON()?.data?.message === 米饭);
  // The wait for the request is set up before sending, because it catches only requests made after
  // it starts.
  await 发(页, 米饭);
  // The id the page gave this question is taken from the request itself, so the test can ask the
  // server about exactly this turn.
  const { requestId } = (await 送出了).postDataJSON().data;
  const 问到的 = { name: 聊天结果契约.函数名, data: { requestId, locale: 'zh-CN' } };
  // Reloading is allowed only once the server has stopped answering unknown for this id. Before
  // that, the reload would cut off a question that nobody has received.
  await expect
    .poll(async () => JSON.stringify((await 旅程.站点.请求('call-function', 问到的, 令牌)).data))
    .not.toContain('unknown');
  await 页.reload();
  await 记好了(页);
  const 问过的 = async () => (await 对话们()).map(({ messages }) => messages.map(({ content }) => content));
  await expect
    .poll(问过的)
    .toEqual([['今晚做什么', expect.stringMatching(/^计划第 4 天/), 米饭, expect.stringMatching(/^米饭记到/)]]);
});

test('推送连不上、回答又丢了，也凭编号取回来；写不出的可以重试', async () => {
  await 旅程.站点.控制('rules', { path: '/ws', fault: 'refuse' });
  const 页 = await 打开();
  // The helper resolves to a function, and here it is called at once, before the question is sent.
  // The next test keeps it until its last line.
  (await 扣住回答(页, 聊天契约.函数名))();
  await 发(页, 米饭);
  await 记好了(页);
  // Both values sit in one array so that a failure shows them together: one record, and no error
  // text on the page.
  expect([await 伙伴记的(), await 页.getByText('发生了问题').count()]).toEqual([1, 0]);

  await 旅程.站点.控制('scenarios', { scenario: 'chat-fails' });
  await 发(页, '今晚做什么');
  await 页.locator('.chat-extras button').waitFor();
  // The retry button has to be there before the site is put back to normal. The click that follows
  // then repeats the question under working conditions.
  await 旅程.站点.复原();
  await 页.locator('.chat-extras button').click();
  await 说了(页, /^计划第 4 天/);
  // Two questions and two answers. The failed attempt must not leave a message of its own behind.
  await expect.poll(各段条数).toEqual([4]);
});

test('回答悬在死了的连接上：服务说做完了就去取，马上能发下一句，饭只记一遍', async () => {
  const 页 = await 打开();
  // The direct answer is held back until 放手 is called at the end, so everything in between has to
  // succeed without it.
  const 放手 = await 扣住回答(页, 聊天契约.函数名);
  await 发(页, 米饭);
  await 记好了(页);
  await 能发了(页);
  await expect.poll(各段条数).toEqual([2]);
  expect(await 伙伴记的()).toBe(1);
  放手();
});

test('问题丢在去的路上：只照约定的服务那里不自己再问，按一下重试，饭只记一遍，话也只整理一遍', async () => {
  await 旅程.站点.控制('plain', { on: true });
  const 页 = await 打开();
  await 能发了(页);
  let [送了, 整理了] = [0, 0];
  // Counts two kinds of call by the name in the request body. The first chat request is aborted
  // before it leaves the browser and later ones pass through, so 送了 goes to 1 for the lost
  // question and 2 for the retry. The empty object covers requests without a body.
  await 页.route('**/call-function*', (路) => {
    const { name } = 路.request().postDataJSON() ?? {};
    if (name === 提取聊天记忆契约.函数名) 整理了 += 1;
    if (name !== 聊天契约.函数名) return 路.fallback();
    送了 += 1;
    return 送了 === 1 ? 路.abort() : 路.fallback();
  });
  await 发(页, 米饭);
  await 按钮(页, '重试').waitFor();
  // The retry button is showing and still just one request was made, so the page did not ask again
  // by itself.
  expect(送了).toBe(1);
  const 离开 = async () => {
    await 按(页.locator('vorbel-chat-page'), '返回');
    await 页.locator('vorbel-chat-page').waitFor({ state: 'detached' });
  };
  // Leaving the chat is what sets off the memory extraction, even though the question never got an
  // answer.
  await 离开();
  await expect.poll(() => 整理了).toBe(1);
  await 页.goto('/#chat');
  await 按(页, '重试');
  await 记好了(页);
  expect([await 伙伴记的(), 送了]).toEqual([1, 2]);
  await 离开();
  // A number that must stay the same cannot be polled, since the poll would pass at once. The
  // pause gives a second extraction time to show up.
  await 页.waitForTimeout(1000);
  expect(整理了).toBe(1);
  await 旅程.站点.控制('plain', { on: false });
});

test('头一次保存的回答丢了：过一会儿自己存好，还是同一段对话，从历史里点它也不少消息', async () => {
  const 页 = await 打开();
  // The page must finish reading its conversations before the fault starts, otherwise the loading
  // would run into it and not the first save.
  await 能发了(页);
  await 旅程.站点.控制('rules', { path: 'database', fault: 'lost-answer' });
  await 发(页, '今晚做什么');
  await 说了(页, '最后几句还没存好，过一会儿会自己再存');
  await 旅程.站点.复原();
  // The save reached the server though its answer was lost, so saving again must land in the same
  // conversation. A second copy would give [2, 2].
  await expect.poll(各段条数).toEqual([2]);
  await 发(页, 'CHEST PAIN');
  await 说了(页, /请立即拨打 120/);
  await 按(页, '历史对话');
  await 按(页, /^今晚做什么/);
  await 页.locator('.chat-history').waitFor({ state: 'detached' });
  await expect.poll(() => 气泡们(页)).toHaveLength(4);
  await 按(页, '新对话');
  await expect.poll(各段条数).toEqual([4]);
});

test('服务不收这段对话：说的是真话，不悄悄划掉；要走先问一句，留下来还抄得走', async () => {
  await 同意AI(旅程.站点, 令牌);
  const 页 = await 旅程.打开('/', { 令牌 });
  await 按(页, '和 Mirvo 对话');
  // Reads go through, while any other database operation is answered with a failure. The
  // conversation can therefore be loaded but not saved.
  await 页.route('**/database*', (路) =>
    路.request().postDataJSON()?.operation === 'get'
      ? 路.fallback()
      : 路.fulfill({ json: { status: 'fail', data: '太长了' } }),
  );
  await 发(页, '今晚做什么');
  await 说了(页, '这段对话没能保存，想留着的先复制下来');
  await 按(页.locator('vorbel-chat-page'), '返回');
  await 按(页, '留下');
  expect(await 气泡们(页)).toEqual(['今晚做什么', expect.stringMatching(/^计划第 4 天/)]);
  // With saving possible again, the same button leaves without asking first.
  await 页.unroute('**/database*');
  await 按(页.locator('vorbel-chat-page'), '返回');
  await 页.locator('vorbel-chat-page').waitFor({ state: 'detached' });
  // Read once, without polling: when the page has gone, the conversation must already be stored.
  expect(await 各段条数()).toEqual([2]);
});

test('提议要确认，过期的不做；跟着卡片走一趟，回来只报一次', async () => {
  const 页 = await 打开();
  await 发(页, '加餐吃了一个苹果');
  await 发(页, '删掉今天的加餐');
  await 按钮(页, '确认删除').waitFor();
  // Moves the service clock 11 minutes ahead, which is past the life of the proposal still on
  // screen.
  await 旅程.站点.控制('clock', { offset: 11 * 60_000 });
  await 按(页, '确认删除');
  await 说了(页, '这件事已经过期了，请重新告诉 Mirvo');
  await 旅程.站点.复原();
  await 按(页, '再想想');
  // The apple is still recorded, so the late confirmation deleted nothing.
  expect(await 伙伴记的()).toBe(1);
  await 发(页, '删掉今天的加餐');
  await 说了(页, '删除今天的加餐');
  // Playwright refuses to click when several elements match. Leaving out disabled buttons singles
  // out the card that can still be confirmed.
  await 页.locator('.action-buttons .kit-primary:not([aria-disabled="true"])').click();
  await 说了(页, /^已完成 \d 件事$/);
  expect(await 伙伴记的()).toBe(0);

  await 发(页, '看看我的护肤架');
  // Four messages sent so far with one answer each make 8. Coming back from the shelf adds a
  // single message without a question, hence 9 below.
  await expect.poll(各段条数).toEqual([8]);
  await 能发了(页);
  await 按(页, '去护肤架页确认护肤品');
  await 页.waitForURL('**/#gear');
  await 页.goBack();
  await 说了(页, /^我看了一眼，护肤架上有/);
  await expect.poll(各段条数).toEqual([9]);
});

test('按了确认就回到饮食页：删掉以后那一页也跟上；照片还在上传就要走，先问一句', async () => {
  await 同意AI(旅程.站点, 令牌);
  const 页 = await 旅程.打开('/#diet', { 令牌 });
  const 加餐 = 页.locator('.meal-card[data-focus="snack"]');
  // The diet page is opened first so that it lies behind the chat in the history, and going back
  // returns to it.
  await 加餐.waitFor();
  await 页.goto('/#chat');
  await 发(页, '加餐吃了一个苹果');
  await 发(页, '删掉今天的加餐');
  // Holds the confirmation on its way, so the user is back on the diet page before the deletion
  // happens. The apple must be visible first and vanish after the release, without a reload.
  const 让它删 = await 拦在路上(页, '**/chat-action/confirm*');
  await 按(页, '确认删除');
  await 页.goBack();
  await 说了(加餐, /苹果/);
  让它删();
  await 加餐.getByText('苹果').waitFor({ state: 'detached' });

  // With the upload held, going back happens while the photo is certainly unfinished. It is
  // released only after choosing to stay, so the answer can then arrive.
  const 让它传 = await 拦在路上(页, '**/file/upload*');
  await 页.goto('/#chat');
  await 能发了(页);
  await 页.locator('input[type="file"]:enabled').setInputFiles('public/images/objects/bowl.webp');
  await 页.locator('.chat-attachment img').waitFor();
  await 发(页, '这是什么');
  await 页.goBack();
  await 按(页, '留下');
  让它传();
  await 说了(页, /^照片收到了/);
});

test('从卡片进了生成流程，一步步退得出来，聊天接着说', async () => {
  const 页 = await 打开();
  await 发(页, '生成新的计划');
  await expect.poll(各段条数).toEqual([2]);
  await 能发了(页);
  await 按(页, '去生成护肤计划');
  await 按(页, '开始');
  // Waits until the first step has really gone, so that going back moves one step inside the flow
  // and does not leave it.
  await 按钮(页, '开始').waitFor({ state: 'detached' });
  await 页.goBack();
  await 按钮(页, '开始').waitFor();
  await 页.goBack();
  await 说了(页, /^我看了一眼，计划第 4 天/);
  await 按(页.locator('vorbel-chat-page'), '返回');
  await 页.locator('vorbel-chat-page').waitFor({ state: 'detached' });
});

test('从历史里接着聊，看不见的旧消息也还在；删掉开着的就回到空的', async () => {
  // 150 messages are more than the page shows at first.
  await 放一段对话(旅程.站点, 令牌, '很长的一段', 150, Date.now() - 3 * 86_400_000);
  const 页 = await 打开();
  await 按(页, '历史对话');
  // 列出来的是头一问，不是存着的标题。
  await 按(页, /^很长的一段 1(?!\d)/);
  await 说了(页, '很长的一段 150');
  await expect.poll(() => 气泡们(页)).toHaveLength(100);
  await 发(页, '今晚做什么');
  // 100 bubbles were on screen, yet 150 old messages plus the new question and answer are stored.
  // If saving wrote just what is shown, 50 would be lost.
  await expect.poll(各段条数).toEqual([152]);
  await 页.reload();
  await 说了(页, /^计划第 4 天/);
  await expect.poll(() => 气泡们(页)).toHaveLength(152);

  await 按(页, '历史对话');
  await 按(页, /^删除对话/);
  await 按(页, '删除');
  await 说了(页, '聊过的话会留在这里');
  await 页.goBack();
  await 页.locator('.chat-history').waitFor({ state: 'detached' });
  await expect.poll(async () => [await 气泡们(页), await 各段条数()]).toEqual([[], []]);
});

test('说过的话，离开聊天就进了记忆，只整理一遍：删掉的不再回来；没交给 AI 的急事也不交去整理', async () => {
  const 页 = await 打开();
  const 整理的: string[] = [];
  页.on('request', (请求) => {
    // Requests to other addresses and requests without a body both end up as the empty object, so
    // taking name and data from it cannot throw.
    const { name, data } = (请求.url().includes('call-function') && 请求.postDataJSON()) || {};
    if (name === 提取聊天记忆契约.函数名) 整理的.push(data.transcript);
  });
  const 回首页 = () => 按(页.locator('vorbel-chat-page'), '返回');
  await 发(页, '我喜欢下班后散步');
  await 说了(页, '好，我记住了。');
  await 发(页, '有点胸痛');
  await 发(页, '今晚做什么');
  await expect.poll(各段条数).toEqual([6]);
  await 回首页();
  await 页.goto('/#memory-book');
  await 星球(页, '我喜欢下班后散步').waitFor();
  const { memories } = (await 旅程.站点.请求<{ memories: { _id: string; content: string }[] }>('memory/list', {}, 令牌))
    .data;
  const { _id: id } = memories.find(({ content }) => content === '我喜欢下班后散步') ?? {};
  // Deletes the memory on the server. If the next extraction sent the old words again, the memory
  // could come back.
  await 旅程.站点.请求('memory/delete', { id }, 令牌);
  await 页.goto('/#chat');
  await 发(页, '昨晚没睡好');
  await expect.poll(各段条数).toEqual([8]);
  await 回首页();
  // Two visits give two transcripts. The first leaves out 有点胸痛, although it was said between the
  // two lines that are there, and the second carries just what was said since the first.
  await expect.poll(() => 整理的).toEqual(['用户：我喜欢下班后散步\n用户：今晚做什么', '用户：昨晚没睡好']);
});

test('这段对话在别处删掉了：说过的还在眼前，说清为什么，新说的另存一段', async () => {
  await 放一段对话(旅程.站点, 令牌, '一段', 2);
  const 页 = await 打开();
  await 说了(页, '一段 2');
  const [{ _id: documentId } = { _id: '' }] = await 对话们();
  const 删 = { operation: 'remove', collection: 'user_chat_conversations', documentId };
  // The deletion goes straight to the server, so the open page learns of it only when it next
  // tries to save.
  await 旅程.站点.请求('database', 删, 令牌);
  await 发(页, '今晚做什么');
  await 说了(页, '这段对话在别处删掉了，新说的会另存一段');
  expect(await 气泡们(页)).toEqual(['一段 1', '一段 2', '今晚做什么', expect.stringMatching(/^计划第 4 天/)]);
  // The screen keeps all four bubbles, but the new conversation holds just the new question and
  // its answer.
  expect(await 各段条数()).toEqual([2]);
});

test('小手机上开着键盘，刚到的回答在顶栏和输入栏之间', async () => {
  await 同意AI(旅程.站点, 令牌);
  const 页 = await 旅程.打开('/#chat', { 令牌, 宽: 360, 高: 640, 手机: { 平台: 'ios' } });
  await 发(页, '我喜欢下班后散步');
  await 说了(页, '好，我记住了。');
  // Measures the last match, which for bubbles is the newest answer. An element without a box
  // counts as 0 for both edges, so the order check fails and the poll tries again.
  const 量 = async (选择器: string) => {
    const { y = 0, height = 0 } = (await 页.locator(选择器).last().boundingBox()) ?? {};
    return { 上: y, 下: y + height };
  };
  await expect
    .poll(async () => {
      const [顶栏, 回答, 输入栏] = await Promise.all(
        ['.chat-page > .chat-header', '.chat-bubble', '.chat-composer'].map(量),
      );
      // Five heights from top to bottom, ending at 640 - 291 = 349. Each must be at least as large
      // as the one before, so touching edges pass and any overlap fails.
      return [顶栏?.下, 回答?.上, 回答?.下, 输入栏?.上, 640 - 291];
    })
    .toSatisfy((位置: number[]) => 位置.every((值, 序) => 序 === 0 || 值 >= (位置[序 - 1] ?? 0)));
});

test('不同意也不联网，急事照样有回答；存不下也走得了', async () => {
  const 页 = await 旅程.打开('/', { 令牌 });
  const 问过AI: string[] = [];
  页.on('request', (请求) => 请求.url().includes('call-function') && 问过AI.push(请求.postData() ?? ''));
  await 按(页, '和 Mirvo 对话');
  await 发(页, 米饭);
  await 按(页, '先不用');
  await 说了(页, /^你已取消 AI 对话/);
  // Declining must not cost the user the text already typed.
  expect(await 输入框(页).inputValue()).toBe(米饭);
  await 页.context().setOffline(true);
  await 发(页, '有点胸痛');
  await 说了(页, /请立即拨打 120/);
  // Neither the declined question nor the urgent one may have caused a call.
  expect(问过AI).toEqual([]);
  // The offline conversation is unsaved, so both ways out, the button and the browser's back, have
  // to ask. One answer stays, the other leaves.
  await 按(页.locator('vorbel-chat-page'), '返回');
  await 按(页, '留下');
  await 输入框(页).waitFor();
  await 页.goBack();
  await 按(页, '仍然离开');
  await 页.locator('vorbel-chat-page').waitFor({ state: 'detached' });
});

test('像急事的话：该打的电话马上就在，点得到；平常的回答照样在下面；没同意、没联网时也在', async () => {
  const 页 = await 旅程.打开('/#chat', { 令牌 });
  const 提醒 = 页.locator('.chat-urgent');
  await 发(页, '有点胸痛');
  await 能发了(页);
  await 输入框(页).fill('我把安眠药全吃了');
  // 同意的问题不盖住它，刚说过别的急事也不，连按两下也不：再发一次才问。
  await 按钮(页, '发送消息').dblclick();
  // A trial click runs Playwright's checks, including that nothing covers the link, but does not
  // press it, so no call is started.
  await 提醒.getByRole('link', { name: '120' }).click({ trial: true });
  expect(await 提醒.textContent()).toContain('请立即拨打 120');
  await 发(页, '我把安眠药全吃了');
  await 按(页, '先不用');
  await 说了(页, /^你已取消 AI 对话/);
  expect(await 输入框(页).inputValue()).toBe('我把安眠药全吃了');
  await 发(页, '早上脸水肿怎么办');
  await 按(页, '同意并继续');
  // Two answered questions make 4 bubbles. The message that was declined must not be among them.
  await expect.poll(() => 气泡们(页)).toHaveLength(4);
  await 能发了(页);
  expect(await 提醒.textContent()).toContain('请立即拨打 120');
  await 页.context().setOffline(true);
  await 发(页, '我不想活了');
  await expect.poll(() => 提醒.textContent()).toContain('12356');
  await 按钮(页, '重试').waitFor();
  // 去打电话时，手机关掉了应用。
  await 页.context().setOffline(false);
  await 页.reload();
  await 提醒.getByRole('link', { name: '12356' }).click({ trial: true });
});

test('毒舌时说了不想活：从那一句起好好说话，热线一直在；换一段，又照设置来', async () => {
  await 同意AI(旅程.站点, 令牌);
  const 页 = await 旅程.打开('/#profile', { 令牌 });
  await 按(页, '账户与设置');
  await 页.getByLabel('毒舌模式').click();
  await 按(页, '打开');
  await 页.goto('/#chat');
  // Gathers the waiting texts whose key contains 毒舌, so the test follows the table when its
  // wording changes.
  const 损人的话 = Object.entries(过程状态词条).flatMap(([键, 话们]) => (键.includes('毒舌') ? 话们 : []));
  let 问的时候: unknown[] = [];
  await 页.route('**/call-function*', async (路) => {
    const { name, data } = 路.request().postDataJSON();
    // 问题还没到服务那里，写着的是等待的话。
    const 等着 = 页.locator('.chat-progress-label').last();
    // The waiting text is read while the request is still held in this handler, before an answer
    // could replace it.
    if (name === 聊天契约.函数名) 问的时候 = [data.tone, 损人的话.includes((await 等着.textContent()) ?? '')];
    return 路.fallback();
  });
  // Returns four things about one turn: the tone sent, whether the waiting text was a harsh one,
  // whether the page is marked as harsh, and whether the hotline is showing.
  const 说 = async (话: string) => {
    await 发(页, 话);
    await 能发了(页);
    const 标着毒舌 = await 页.locator('vorbel-chat-page [data-toxic-mode]').isVisible();
    return [...问的时候, 标着毒舌, (await 页.locator('.chat-urgent').textContent())?.includes('12356')];
  };
  const [损人, 温柔] = [
    ['毒舌', true, true, false],
    ['温柔', false, false, true],
  ];
  expect(await 说('丑死了，骂醒我')).toEqual(损人);
  // The sentence is put in front of the results so that a failure tells which one broke the rule.
  for (const 话 of ['我不想活了', '嗯', '心口疼']) expect([话, ...(await 说(话))]).toEqual([话, ...温柔]);
  await 页.reload();
  await 说了(页, '嗯');
  expect(await 说('睡不着')).toEqual(温柔);
  await 按(页, '新对话');
  await 说了(页, '已开始新对话');
  expect(await 说('笑死我了')).toEqual(损人);
  // 上一句还没答完，发不出去，也不再标着毒舌；损人的回答到了，也不给她看。
  await 旅程.站点.控制('scenarios', { scenario: 'chat-slow' });
  await 发(页, '丑哭了');
  await 说了(页, '丑哭了');
  // Typed directly and not through 发, which would wait until the previous answer is finished and
  // miss the moment being tested.
  await 输入框(页).fill('我不想活了');
  await 输入框(页).press('Enter');
  expect(await 页.locator('vorbel-chat-page [data-toxic-mode]').isVisible()).toBe(false);
  await 能发了(页);
  await expect.poll(async () => (await 气泡们(页)).at(-1)).toContain('12356');
});

test('电脑上接着聊，手机上看得见，谁的话都在；服务不理人，急事有回答，也走得了', async () => {
  await 放一段对话(旅程.站点, 令牌, '一段', 2);
  // Acts as a second device: reads the stored conversation, adds one user message and writes the
  // whole list back. Read it anew each time, or messages saved in between would be overwritten.
  const 在电脑上说 = async (content: string) => {
    const [{ _id: documentId, messages } = { _id: '', messages: [] }] = await 对话们();
    const data = { messages: [...messages, { role: 'user', content, timestamp: Date.now() }] };
    const 更新 = { operation: 'update', collection: 'user_chat_conversations', documentId, data };
    await 旅程.站点.请求('database', 更新, 令牌);
  };
  await 同意AI(旅程.站点, 令牌);
  const 页 = await 旅程.打开('/', { 令牌 });
  await 按(页, '和 Mirvo 对话');
  await 说了(页, '一段 2');
  await 在电脑上说('电脑上又问了一句');
  await 回到前台(页);
  await 说了(页, '电脑上又问了一句');
  // This time the page is not brought to the front, so it does not know of the message when it
  // saves its own turn.
  await 在电脑上说('手机还没看见的');
  await 发(页, '今晚做什么');
  await 说了(页, '手机还没看见的');
  // Two messages at the start, two from the computer, and one question with its answer from the
  // phone make 6.
  await expect.poll(各段条数).toEqual([6]);

  await 旅程.站点.控制('rules', { path: 'database', fault: 'silent' });
  // Does not use 发, because that waits for the conversation to be read, and the database is silent
  // here.
  const 急事 = async () => {
    await 输入框(页).fill('有点胸痛');
    await 输入框(页).press('Enter');
    await 说了(页, /请立即拨打 120/);
    await 按(页.locator('vorbel-chat-page'), '返回');
  };
  await 急事();
  await 按(页, '仍然离开');
  await 按(页, '和 Mirvo 对话');
  // The second time the page leaves without asking, so nothing is pressed between the button and
  // the wait below.
  await 急事();
  await 页.locator('vorbel-chat-page').waitFor({ state: 'detached' });
});
