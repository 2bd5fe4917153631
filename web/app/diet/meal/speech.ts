/*
 * Wraps the browser's speech recognition in one function that listens for a single final phrase
 * and reports through three callbacks. It returns a function that stops listening, or null when
 * listening cannot begin.
 */
import { 获得当前语言 } from '../../../toolkit/contracts/language';

type 识别器 = {
  lang: string;
  continuous: boolean;
  interimResults: boolean;
  onresult: ((事件: { results: ArrayLike<ArrayLike<{ transcript: string }>> }) => void) | null;
  onerror: (() => void) | null;
  onend: (() => void) | null;
  start(): void;
  abort(): void;
};
type 带识别器 = Partial<Record<'SpeechRecognition' | 'webkitSpeechRecognition', new () => 识别器>>;

/** 听一句话。答中途停下的操作，停下以后什么也不再叫；这个网页视图不会听就答 null。 */
export function 听一句(当: { 听到(文字: string): void; 出错(): void; 结束(): void }): (() => void) | null {
  const { SpeechRecognition, webkitSpeechRecognition } = globalThis as 带识别器;
  // The standard constructor is preferred; some browsers offer only the prefixed one.
  const 类 = SpeechRecognition ?? webkitSpeechRecognition;
  if (!类) return null;
  const 耳朵 = Object.assign(new 类(), { lang: 获得当前语言(), continuous: false, interimResults: false }) as 识别器;
  // A missing result is passed on as an empty string.
  耳朵.onresult = ({ results }) => 当.听到(results[0]?.[0]?.transcript ?? '');
  耳朵.onerror = 当.出错;
  耳朵.onend = 当.结束;
  try {
    // Starting can throw, and the caller then gets the same null as for a missing recogniser.
    耳朵.start();
  } catch {
    return null;
  }
  return () => {
    // Handlers are detached first, because aborting can itself fire error and end events.
    耳朵.onresult = 耳朵.onerror = 耳朵.onend = null;
    耳朵.abort();
  };
}
