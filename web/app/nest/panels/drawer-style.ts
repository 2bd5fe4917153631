/*
 * Stylesheet text for the room's bottom drawers, including the layout inside the 选餐 drawer. 小抽屉
 * toggles data-开 on its mask and panel, and the rules here turn that into a fade and a slide. The
 * 水 selectors share position, layer and colours with it but get no motion here.
 */
import { css } from '../../../toolkit/base';

/**
 * A closed drawer sits 105% of its own height lower, just past the bottom edge. The slide takes
 * 0.4 s and the fade 0.32 s, both within the 420 ms that 小抽屉 waits before removing the elements; a
 * longer transition would be cut short unless that timer grows too. Layers 18 and 19 are higher
 * than those of the turntable panel, the can and the 拖影, which use 8 to 11.
 */
export const 小抽屉样式 = css`
  /* 记号 .选餐遮罩 .选餐抽屉 .选餐关 */
  .小抽屉遮罩,
  .水遮罩 {
    position: absolute;
    inset: 0;
    z-index: 18;
    background: var(--遮罩颜色);
    touch-action: none;
  }
  .小抽屉遮罩 {
    opacity: 0;
    transition: opacity 0.32s;
  }
  .小抽屉遮罩[data-开] {
    opacity: 1;
  }
  .小抽屉,
  .水抽屉 {
    position: absolute;
    inset: auto 0 0;
    z-index: 19;
    max-width: 480px;
    max-height: calc(100% - var(--安全区顶部) - 24px);
    margin: 0 auto;
    border-radius: 32px 32px 0 0;
    outline: none;
    background: var(--面板背景颜色);
    color: var(--文字颜色);
  }
  .小抽屉 {
    padding: 20px 20px calc(var(--底部导航占位) + 18px);
    overflow-y: auto;
    transform: translateY(105%);
    transition: transform 0.4s cubic-bezier(0.22, 1, 0.36, 1);
  }
  .小抽屉[data-开] {
    transform: none;
  }
  .小抽屉关 {
    display: grid;
    flex: none;
    place-items: center;
    width: 36px;
    height: 36px;
    border-radius: 50%;
    background: var(--次要背景颜色);
    color: var(--次要文字颜色);
  }
  .小抽屉主钮 {
    margin-top: 20px;
  }

  .选餐头 {
    display: flex;
    align-items: center;
    justify-content: space-between;
  }
  .选餐日期,
  .选餐日期项 {
    border-radius: 18px;
    background: var(--次要背景颜色);
    font-variant-numeric: tabular-nums;
    white-space: nowrap;
  }
  .选餐日期 {
    display: flex;
    align-items: center;
    gap: 6px;
    height: 36px;
    padding: 0 12px 0 16px;
    font-size: var(--字号-舒展);
    font-weight: 700;
  }
  .选餐日期 svg {
    transition: transform 0.2s;
  }
  .选餐日期[aria-expanded="true"] svg {
    transform: rotate(180deg);
  }
  .选餐日期行 {
    display: flex;
    gap: var(--间距-2);
    margin: 12px -20px 0;
    padding: 0 20px;
    overflow-x: auto;
    scrollbar-width: none;
  }
  .选餐日期行::-webkit-scrollbar {
    display: none;
  }
  .选餐日期项 {
    flex: none;
    height: 32px;
    padding: 0 14px;
    font-size: var(--字号-说明);
  }
  .选餐日期项[data-选中] {
    background: var(--主色调);
    color: var(--主色调文字);
    font-weight: 700;
  }
  .选餐格组 {
    display: grid;
    grid-template-columns: 1fr 1fr;
    gap: 14px;
    margin-top: var(--间距-4);
  }
  .选餐格 {
    display: flex;
    flex-direction: column;
    align-items: center;
    justify-content: center;
    gap: var(--间距-2);
    height: 116px;
    border: 1.5px solid var(--柔和卡片边框);
    border-radius: 26px;
    background: var(--柔和卡片背景);
    font-size: 19px;
    font-weight: 700;
  }
  .选餐格[data-默认] {
    border-color: var(--进度环终色);
    background: var(--装备选中背景);
    color: var(--装备选中文字);
  }
`;
