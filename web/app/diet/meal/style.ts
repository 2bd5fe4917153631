/*
 * Defines two style sheets, one for the list of food candidates and one for the panel around it.
 * Much of the look follows attributes set by scripts: data-unchecked="true" gives a dashed, greyed
 * row, role="alert" an error-coloured message, aria-invalid="true" an underlined value. An empty
 * message leaves the grid flow, so it adds no gap yet stays in the document, and .diet-earlier
 * hides until it holds a food row. The input and focus rules for .meal-text sit in the first
 * sheet, so the panel needs both.
 */
import { css } from '../../../toolkit/base';

/** 清单借给相机时，这一份跟着去。 */
export const 清单样式 = css`
  .diet-candidates,
  .diet-photo-confirmation,
  .diet-food-rows {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: var(--间距-2);
  }
  .diet-photo-confirmation button.kit-chip:not([aria-pressed="true"]) {
    background: var(--实色卡片背景);
  }
  .diet-food-rows,
  .diet-share-menu {
    min-width: 0;
    margin: 0;
    padding: 0;
    border: 0;
  }
  .diet-photo-section-header {
    display: flex;
    align-items: center;
    justify-content: space-between;
    min-height: 36px;
  }
  .diet-photo-section-header h3 {
    margin: 0;
    font-size: var(--字号-舒展);
  }
  .diet-share-menu {
    display: grid;
    grid-template-columns: repeat(4, 1fr);
    gap: var(--间距-2);
  }
  .diet-share-menu .kit-chip {
    justify-content: center;
  }
  .diet-message {
    grid-column: 1 / -1;
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    scroll-margin: 120px;
  }
  .diet-message:empty {
    position: absolute;
  }
  .diet-message[role="alert"] {
    color: var(--错误前景);
  }
  .diet-food-row {
    display: grid;
    grid-template-columns: 1fr 1fr;
    gap: 2px 10px;
    min-width: 0;
    margin: 0;
    padding: 6px 12px 12px;
    border: 1px solid var(--柔和卡片边框);
    border-radius: var(--圆角-中);
    background: var(--柔和卡片背景);
    scroll-margin: 60px 0 120px;
  }
  .diet-photo-confirmation .diet-food-row {
    background: var(--实色卡片背景);
  }
  .diet-food-row[data-unchecked="true"] {
    border-style: dashed;
    border-color: var(--边框颜色);
    background: transparent;
  }
  .diet-food-row[data-unchecked="true"] :is(b, input) {
    color: var(--次要文字颜色);
  }
  .diet-food-row .diet-message {
    padding-top: var(--间距-1);
  }
  .diet-earlier {
    display: grid;
    gap: var(--间距-2);
  }
  .diet-earlier:not(:has(.diet-food-row)) {
    display: none;
  }
  .diet-earlier p {
    display: flex;
    align-items: center;
    gap: var(--间距-3);
    margin: var(--间距-2) 0 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .diet-earlier img {
    width: 56px;
    height: 56px;
    border-radius: 12px;
    object-fit: cover;
  }
  .diet-food-heading {
    display: flex;
    grid-column: 1 / -1;
    align-items: center;
    gap: var(--间距-2);
    min-height: 36px;
    cursor: pointer;
  }
  .diet-food-heading input {
    flex: none;
    width: 20px;
    height: 20px;
    margin: 0;
  }
  .diet-food-heading input:focus-visible {
    box-shadow: var(--聚焦环);
  }
  .diet-food-heading b {
    flex: 1 1 40%;
    font-size: var(--字号-舒展);
    line-height: var(--行高-紧凑);
  }
  .diet-food-heading small {
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    text-align: right;
  }
  .diet-food-field {
    display: grid;
    gap: 2px;
    min-width: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .diet-food-value {
    display: flex;
    align-items: center;
    gap: var(--间距-1);
    min-width: 0;
    height: 42px;
    padding: 0 10px;
    border: 1px solid var(--边框颜色);
    border-radius: 12px;
    background: var(--输入框背景);
  }
  .diet-food-value:has(:focus),
  .meal-text:has(input:focus) {
    border-color: var(--主色调);
    box-shadow: var(--聚焦环);
  }
  :is(.diet-food-value, .meal-text) input {
    flex: 1;
    width: 0;
    height: 100%;
    padding: 0;
    border: 0;
    background: none;
    font-size: var(--字号-强调);
    text-overflow: ellipsis;
  }
  .diet-food-value input {
    font-weight: 600;
  }
  .diet-food-value input::placeholder {
    font-weight: 400;
  }
  .diet-food-value input[aria-invalid="true"] {
    box-shadow: inset 0 -2px 0 var(--错误颜色);
    color: var(--错误前景);
  }
  .diet-food-value :is(small, svg) {
    flex: none;
    font-size: var(--字号-小);
    white-space: nowrap;
  }
  .diet-save-summary {
    display: flex;
    justify-content: space-between;
    gap: var(--间距-3);
    margin: 0 4px 8px;
    color: var(--次要文字颜色);
  }
  .diet-save-summary b {
    color: var(--文字颜色);
  }
`;

/**
 * The header's negative side margins equal its side padding, so its background reaches the edges
 * while the text stays aligned. In .meal-photos the 4px padding gives outlines room inside the
 * scrolling box, and the -4px margin cancels the shift. Preserved white space on .meal-tool turns
 * the line break in the camera label into two lines, and the first is enlarged only while the
 * button is enabled. Rule order matters: .meal-tool overrides the padding it shares with
 * .meal-thumb, and .meal-photo-add then overrides the border and background. Dimmed thumbnails are
 * the disabled ones.
 */
export const 面板样式 = css`
  /* 没有要存的东西时，面板的底栏不挡着内容。 */
  div:has(> .diet-save[hidden]) {
    display: none !important;
  }
  .meal-header {
    position: sticky;
    top: 0;
    z-index: 1;
    display: flex;
    align-items: center;
    gap: var(--间距-3);
    margin: 0 calc(-1 * var(--间距-5));
    padding: var(--间距-2) var(--间距-5) var(--间距-1);
    background: var(--实色卡片背景);
  }
  .meal-header > div {
    flex: 1;
  }
  .meal-header h2 {
    margin: 0;
    font-size: var(--字号-页题);
    line-height: 1.25;
  }
  .meal-header p,
  .meal-records > p {
    margin: 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .meal-total {
    color: var(--新版强调);
    font-size: var(--字号-标题);
  }
  .meal-panel {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: var(--间距-3);
    min-width: 0;
  }
  .meal-text {
    display: flex;
    align-items: center;
    gap: var(--间距-1);
    height: 54px;
    padding: 0 5px 0 18px;
    border: 1px solid transparent;
    border-radius: 999px;
    background: var(--次要背景颜色);
  }
  .meal-text button {
    background: var(--主色调);
    color: var(--主色调文字);
  }
  .meal-text button:disabled {
    background: var(--禁用背景);
    color: var(--禁用文字);
  }
  .meal-text button[data-listening] {
    background: #dc5d58;
    color: #fff;
  }
  .meal-strip {
    display: grid;
    grid-template-columns: minmax(0, 1fr);
    gap: var(--间距-2);
  }
  .meal-photos {
    display: flex;
    gap: var(--间距-2);
    margin: -4px;
    padding: 4px;
    overflow-x: auto;
    scrollbar-width: none;
  }
  .meal-thumb,
  .meal-tool {
    display: grid;
    flex: none;
    place-content: center;
    justify-items: center;
    min-width: 64px;
    height: 64px;
    padding: 0;
    overflow: hidden;
    border: 0;
    border-radius: var(--圆角-中);
    background: var(--次要背景颜色);
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    font-weight: 600;
    line-height: 1.4;
  }
  .meal-thumb {
    width: 64px;
  }
  .meal-thumb img {
    width: 64px;
    height: 64px;
    object-fit: cover;
  }
  .meal-thumb:disabled {
    opacity: 0.5;
  }
  .meal-tool {
    gap: 3px;
    padding: 0 6px;
    white-space: pre;
  }
  .meal-photo-add {
    border: 1.5px dashed;
    background: none;
    color: var(--主色调);
  }
  .meal-photo-add:enabled::first-line {
    font-size: var(--字号-标题);
  }
  .meal-photo-large {
    display: grid;
    place-items: center;
    justify-self: center;
    width: min(100%, 36vh);
    aspect-ratio: 1;
    overflow: hidden;
    border-radius: var(--圆角-中);
    background: var(--次要背景颜色);
    color: var(--次要文字颜色);
  }
  .meal-photo-large img {
    width: 100%;
    aspect-ratio: 1;
    object-fit: cover;
  }
  .kit-button.meal-photo-delete {
    color: var(--错误前景);
  }
  .meal-manual,
  .meal-record-edit {
    display: grid;
    grid-column: 1 / -1;
    grid-template-columns: 1fr 1fr;
    gap: 10px;
    padding: var(--间距-3);
    border-radius: var(--圆角-中);
    background: var(--柔和卡片背景);
    scroll-margin-bottom: 40px;
  }
  .meal-manual > :is(:first-child, button),
  .meal-record-edit > button {
    grid-column: 1 / -1;
  }
  .meal-records h3 {
    margin: var(--间距-1) 0 0;
    font-size: var(--字号-舒展);
  }
  .meal-records ul {
    margin: var(--间距-1) 0 0;
    padding: 0;
    list-style: none;
  }
  .meal-record {
    display: grid;
    grid-template-columns: minmax(0, 1fr) auto auto;
    align-items: center;
    padding: 6px 0;
  }
  .meal-record + .meal-record {
    border-top: 1px solid var(--柔和卡片边框);
  }
  .meal-record > div {
    display: grid;
    overflow-wrap: anywhere;
    font-size: var(--字号-舒展);
  }
  .meal-record > div b {
    font-weight: 600;
  }
  .meal-record > div small {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  .meal-record > .kit-button {
    min-height: 44px;
    padding: 0 10px;
  }
  .meal-record-edit {
    margin: 6px 0;
  }
`;
