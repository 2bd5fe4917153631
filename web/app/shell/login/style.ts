import { css } from '../../../toolkit/base';

/** 登录页各步共用的样式；高度不够时先让绒豆变小，文字和按钮不动。 */
export const 登录样式 = css`
  :host {
    position: relative;
    min-height: var(--主页面可用高度);
    background: var(--欢迎背景);
    color: var(--文字颜色);
  }
  .step {
    display: flex;
    flex-direction: column;
    width: 100%;
    max-width: 460px;
    min-height: var(--主页面可用高度);
    margin: 0 auto;
    padding: calc(20px + var(--安全区顶部)) 24px calc(16px + var(--安全区底部));
  }
  h1,
  h2,
  p {
    margin: 0;
    text-wrap: balance;
  }
  h1 {
    font-size: 28px;
    line-height: 1.3;
    font-weight: 800;
  }
  h2 {
    font-size: 20px;
    line-height: 1.35;
    font-weight: 800;
  }
  .second {
    color: var(--次要文字颜色);
    font-size: var(--字号-舒展);
    line-height: 1.6;
  }
  .line {
    min-height: 20px;
    margin: 8px 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    line-height: 20px;
    text-align: center;
  }
  .line[data-wrong="true"] {
    color: var(--错误前景);
  }

  .welcome-content {
    display: flex;
    flex: 1;
    flex-direction: column;
    gap: 14px;
    text-align: center;
  }
  .welcome-brand {
    display: flex;
    align-items: center;
    justify-content: space-between;
    gap: 12px;
    text-align: left;
  }
  .welcome-brand small {
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    text-align: right;
  }
  .welcome-greeting {
    display: grid;
    gap: 4px;
    margin-top: clamp(2px, 2.4vh, 24px);
  }
  .welcome-scene {
    position: relative;
    display: grid;
    flex: 1 1 150px;
    place-items: center;
    min-height: 150px;
    max-height: 400px;
  }
  .welcome-orbit {
    position: absolute;
    top: 50%;
    left: 50%;
    height: 92%;
    max-width: 100%;
    aspect-ratio: 1;
    border: 2px dashed var(--品牌强调淡色);
    border-radius: 50%;
    background: radial-gradient(circle, var(--柔光颜色) 0%, transparent 66%);
    transform: translate(-50%, -50%) rotate(-20deg);
  }
  .welcome-orbit::before,
  .welcome-orbit::after {
    content: "";
    position: absolute;
    width: 14px;
    height: 14px;
    border-radius: 50%;
    background: var(--进度环起色);
  }
  .welcome-orbit::before {
    top: 12%;
    left: 12%;
  }
  .welcome-orbit::after {
    right: 10%;
    bottom: 16%;
    width: 10px;
    height: 10px;
    background: var(--进度环终色);
  }
  .welcome-logo {
    position: absolute;
    height: 66%;
    max-width: 74%;
    object-fit: contain;
  }
  .welcome-bubble {
    position: absolute;
    z-index: 1;
    max-width: 52%;
    padding: 9px 14px;
    border: 1px solid var(--欢迎气泡边框);
    border-radius: 20px 20px 20px 6px;
    background: var(--欢迎气泡背景);
    box-shadow: var(--浅阴影);
    font-size: var(--字号-正文);
    font-weight: 700;
    line-height: 1.4;
  }
  .welcome-bubble.first {
    top: 4%;
    right: 0;
  }
  .welcome-bubble.second {
    bottom: 4%;
    left: 0;
    border-radius: 20px 20px 6px 20px;
  }
  .welcome-bottom {
    display: grid;
    gap: 4px;
    margin-top: auto;
  }
  .welcome-promise {
    margin-bottom: 14px;
    color: var(--次要文字颜色);
    font-size: var(--字号-正文);
  }
  .registration {
    justify-self: center;
    padding: 8px;
    color: var(--次要文字颜色);
    font-size: var(--字号-微);
  }

  .back {
    align-self: flex-start;
    display: grid;
    place-items: center;
    width: 44px;
    height: 44px;
    margin: -6px 0 0 -10px;
    padding: 0;
    border: 0;
    border-radius: 50%;
    background: transparent;
    color: inherit;
  }
  .login-hero {
    display: flex;
    flex: none;
    flex-direction: column;
    gap: 6px;
    height: clamp(80px, var(--主页面可用高度) - var(--安全区顶部) - var(--常驻提示到) - 340px, 232px);
    padding-top: 8px;
    transition: height 0.25s ease;
  }
  .login-bean {
    display: flex;
    flex: 1 1 0;
    align-items: flex-end;
    justify-content: flex-end;
    min-height: 0;
    padding-right: 18px;
  }
  .login-bean img {
    height: 100%;
    /* 矮屏上放不下一张脸，就整个不画。 */
    max-height: clamp(0px, (100% - 48px) * 99, 118px);
    object-fit: contain;
    object-position: bottom;
  }
  .login-form {
    display: flex;
    flex-direction: column;
  }
  .phone-field,
  .code-field {
    display: flex;
    align-items: center;
    min-height: 58px;
    border: 1.5px solid var(--边框颜色);
    border-radius: 20px;
    background: var(--输入框背景);
    transition:
      border-color 0.15s ease,
      box-shadow 0.15s ease;
  }
  .phone-field:focus-within,
  .code-field:focus-within {
    border-color: var(--主色调);
    box-shadow: var(--聚焦环);
  }
  .phone-field > span {
    padding: 0 14px 0 18px;
    border-right: 1px solid var(--边框颜色);
    font-size: var(--字号-标题);
    font-weight: 700;
    line-height: 26px;
  }
  .login-input {
    flex: 1;
    width: 100%;
    min-height: 54px;
    padding: 0 16px;
    border: 0;
    background: transparent;
    font-size: var(--字号-标题);
    font-weight: 700;
  }
  .login-input::placeholder {
    font-weight: 400;
    letter-spacing: normal;
  }
  .code-field .login-input {
    padding: 0 0 0 0.35em;
    font-size: 24px;
    letter-spacing: 0.35em;
    text-align: center;
  }
  .code-field .login-input::placeholder {
    font-size: var(--字号-强调);
  }
  .login-form footer {
    display: grid;
    gap: 12px;
    margin-top: 4px;
  }

  .agreement {
    display: flex;
    align-items: flex-start;
    gap: 8px;
    padding: 6px 0;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
    line-height: 1.6;
    text-align: left;
  }
  .agreement a {
    color: var(--主色调);
    text-decoration: none;
  }
  .agreement input {
    position: relative;
    flex: none;
    appearance: none;
    width: 18px;
    height: 18px;
    margin: 1px 0 0;
    padding: 0;
    border: 1.5px solid var(--次要文字颜色);
    border-radius: 50%;
    background: transparent;
    cursor: pointer;
  }
  /* 看得见的圆圈不大，手指能碰到的地方要大。 */
  .agreement input::before {
    content: "";
    position: absolute;
    inset: -14px;
  }
  .agreement input:checked {
    border-color: var(--主色调);
    background: var(--主色调);
  }
  .agreement input:checked::after {
    content: "";
    position: absolute;
    top: 2px;
    left: 5px;
    width: 5px;
    height: 9px;
    border: solid var(--主色调文字);
    border-width: 0 2px 2px 0;
    transform: rotate(42deg);
  }
  .agreement input:focus-visible {
    box-shadow: var(--聚焦环);
  }

  @media (max-height: 700px) {
    h1 {
      font-size: 24px;
    }
    .second {
      font-size: var(--字号-正文);
    }
    .welcome-content {
      gap: 8px;
    }
    .welcome-promise {
      margin-bottom: 8px;
    }
  }
  @media (prefers-reduced-motion: no-preference) {
    .step {
      animation: vorbel-page-in 320ms ease-out;
    }
    .welcome-orbit {
      animation: vorbel-orbit-ring 60s linear infinite;
    }
    .welcome-logo {
      animation: vorbel-float 4.8s ease-in-out infinite;
    }
  }
`;
