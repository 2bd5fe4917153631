/*
 * Writes log lines through the debug library, with one child output per level under the logger's
 * name. The Sync methods and the promise-returning ones end in the same immediate write. A logger
 * made by extend has its own outputs and leaves the current one as it was.
 */
import debug, { type Debugger } from 'debug';
import { type 日志级别, 日志级别们 } from '../contracts/log';

type 一行 = [消息: unknown, ...值们: unknown[]];

/** 传输层的轻日志：没有回调，能当场写出。它直接带着输出库，所以只给按需载入的代码用。 */
export class Log {
  readonly name: string;
  private readonly debugObj: Map<string, Debugger>;

  constructor(name: string) {
    this.name = name;
    // With the library's default delimiter, a logger named net sends its warnings to net:warn.
    const 输出 = debug(name);
    this.debugObj = new Map(日志级别们.map((级别) => [级别, 输出.extend(级别)]));
  }

  readonly traceSync = (...行: 一行): void => this.写出('trace', 行);
  readonly debugSync = (...行: 一行): void => this.写出('debug', 行);
  readonly infoSync = (...行: 一行): void => this.写出('info', 行);
  readonly warnSync = (...行: 一行): void => this.写出('warn', 行);
  readonly errorSync = (...行: 一行): void => this.写出('error', 行);

  readonly trace = (...行: 一行): Promise<void> => this.log('trace', ...行);
  readonly debug = (...行: 一行): Promise<void> => this.log('debug', ...行);
  readonly info = (...行: 一行): Promise<void> => this.log('info', ...行);
  readonly warn = (...行: 一行): Promise<void> => this.log('warn', ...行);
  readonly error = (...行: 一行): Promise<void> => this.log('error', ...行);

  /**
   * The line is already written when the caller receives the promise.
   */
  async log(级别: 日志级别, ...行: 一行): Promise<void> {
    this.写出(级别, 行);
  }

  extend(后缀: string): Log {
    return new Log(`${this.name}:${后缀}`);
  }

  private 写出(级别: 日志级别, 行: 一行): void {
    this.debugObj.get(级别)?.(...行);
  }
}
