import { 素材地址 } from '../../../toolkit/assets';
import { css } from '../../../toolkit/base';

/** 纸在两个主题里都是奶油色，所以墨色不跟主题走。 */
export const 日记样式 = css`
  .日记遮罩 {
    position: absolute;
    inset: 0;
    z-index: 12;
    display: flex;
    flex-direction: column;
    align-items: center;
    gap: 10px;
    /* 横着的手机上，书往上让，关闭钮才露得出来。 */
    padding-top: min(33dvh, 100dvh - 346px);
    background: rgba(38, 20, 40, 0.66);
    -webkit-backdrop-filter: blur(5px);
    backdrop-filter: blur(5px);
    color: #fff;
    touch-action: pan-y;
    user-select: none;
  }
  .日记本体 {
    position: relative;
    flex: none;
    width: min(92%, 360px, (100dvh - 146px) * 1.8);
    aspect-ratio: 1200 / 666;
    background: url("${素材地址('小窝', '日记本')}") 0 0 / 100% 100%;
    color: #4d3441;
  }
  .日记左页,
  .日记右页 {
    position: absolute;
    top: 6%;
    width: 40%;
    height: 86%;
    overflow: hidden;
  }
  .日记左页 {
    left: 8%;
    overflow-y: auto;
    outline: 0;
    scrollbar-width: none;
    touch-action: pan-y;
  }
  .日记右页 {
    left: 52%;
    display: flex;
    flex-direction: column;
    align-items: center;
    justify-content: center;
    gap: 6px;
  }
  .日记日期 {
    background: linear-gradient(transparent 58%, #f9d3df 58% 92%, transparent 92%);
    font-size: 16px;
    font-weight: 700;
  }
  .日记周几 {
    margin-left: 6px;
    font-size: 10px;
  }
  .日记正文 p {
    margin: 4px 0 0;
    font-size: 10.5px;
    line-height: 1.28;
  }
  .日记空 {
    margin-top: 30px;
    font-size: 13px;
    text-align: center;
  }
  .日记贴纸 {
    display: grid;
    place-items: center;
    width: 112px;
    height: 100px;
    border-radius: 14px;
    background: radial-gradient(#fff 1.2px, transparent 1.6px) 0 0 / 12px 12px #e9e0f9;
    transform: rotate(-3deg);
  }
  .贴纸绒豆 {
    display: flex;
    align-items: center;
    justify-content: center;
    box-sizing: content-box;
    width: 84px;
    height: 76px;
    overflow: hidden;
    border: 4px solid #fff;
    border-radius: 50% 50% 46% 46% / 58% 58% 42% 42%;
    background: #f6c9d9;
    box-shadow: 0 2px 5px rgba(91, 47, 72, 0.2);
  }
  .贴纸绒豆 img {
    flex: none;
    width: 96px;
  }
  .日记贴纸字 {
    font-size: 10px;
  }
  .日记提示 {
    margin: 0;
    font-size: 14px;
  }
  .日记翻页,
  .日记点点 {
    display: flex;
    align-items: center;
    gap: 6px;
  }
  .日记遮罩 .kit-icon-button {
    color: inherit;
  }
  .日记遮罩 [aria-disabled="true"] {
    opacity: 0.3;
  }
  .日记遮罩 .日记关 {
    background: rgba(255, 255, 255, 0.18);
  }
  .日记点点 .点 {
    width: 6px;
    height: 6px;
    border-radius: 3px;
    background: rgba(255, 255, 255, 0.45);
  }
  .日记点点 .亮 {
    width: 16px;
    background: #fff;
  }
`;
