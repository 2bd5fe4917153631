/*
 * Lays the settings injected by the build over a table of defaults and validates the result once,
 * as the module loads, so a bad value throws during import. getRawEnv lets a caller check its own
 * choice of keys against the same merged table, and 环境变量 holds the choice made here. 有远端服务 is
 * derived from it and is therefore fixed for the life of the module.
 */
import * as z from 'zod';

/** 构建时可以改的只有这几项；凭据永远不从构建机器的环境里来。服务的地址留空时，页面用自己的来源。 */
export const 可改设置 = [
  'BUILD_TARGET',
  'NODE_ENV',
  'LOCAL_MODE',
  'VORBEL_API_BASE_URL',
  'VORBEL_UPDATE_API_BASE_URL',
  'VORBEL_FILING_NUMBER',
  'VORBEL_COMPANY_NAME',
  'VORBEL_SUPPORT_EMAIL',
  'VORBEL_SUPPORT_QR_URL',
] as const;

/**
 * May not exist at run time, which is why getRawEnv tests it with typeof; reading an undeclared
 * global directly would throw a ReferenceError.
 */
declare const __BUILD_SETTINGS__: Partial<Record<(typeof 可改设置)[number], string>> | undefined;

const 占位 = 'placeholder';

/**
 * Many numbers and switches are kept as text and converted by the schema that reads them: '10'
 * becomes 10 for BCRYPT_ROUNDS, 'false' becomes false for LOCAL_MODE.
 */
const 设置表 = {
  BUILD_TARGET: 'web',
  NODE_ENV: 'production',
  DEBUG_NAME: '@tovk:vorbel-protocol',
  VORBEL_API_BASE_URL: '',
  VORBEL_UPDATE_API_BASE_URL: undefined,
  VORBEL_FILING_NUMBER: '',
  VORBEL_COMPANY_NAME: '',
  VORBEL_SUPPORT_EMAIL: '',
  VORBEL_SUPPORT_QR_URL: '',
  LOCAL_MODE: 'false',
  DEFAULT_SYSTEM_USER: 'admin',
  JWT_EXPIRES_IN: '7d',
  BCRYPT_ROUNDS: '10',
  CONFIG_ENCRYPTION: 'false',
  VORBEL_XHS_ADVERTISER_ID: '',
  VORBEL_XHS_MONITOR_TOKEN: 占位.padEnd(64, '0'),
  VORBEL_XHS_ATTRIBUTION_DAYS: 7,
  DEPLOY_ALLOW_DIRTY_GIT: 'false',
  VORBEL_SMS_TENCENT_SECRET_ID: 占位,
  VORBEL_SMS_TENCENT_SECRET_KEY: 占位,
  VORBEL_SMS_SDK_APP_ID: 占位,
  VORBEL_SMS_SIGN_NAME: 占位,
  VORBEL_SMS_TEMPLATE_ID: 占位,
  VORBEL_SMS_REGION: 占位,
  VORBEL_SMS_ENABLE_FIXED_CODE: 'false',
  VORBEL_REVIEW_ACCOUNT_PHONE: '',
  VORBEL_APPLE_TEAM_ID: 占位,
  VORBEL_APPLE_KEY_ID: 占位,
  VORBEL_APPLE_CLIENT_ID: 占位,
  VORBEL_APPLE_PRIVATE_KEY: 占位,
  VORBEL_APPLE_TOKEN_ENCRYPTION_KEY: 占位,
  VORBEL_TMS_TENCENT_SECRET_ID: 占位,
  VORBEL_TMS_TENCENT_SECRET_KEY: 占位,
  VORBEL_TMS_REGION: 占位,
  VORBEL_TMS_BIZTYPE: '',
  VORBEL_ARK_BASE_URL: 占位,
  VORBEL_ARK_API_KEY: 占位,
  VORBEL_ARK_MODEL: 占位,
  VORBEL_ARK_CHAT_MODEL: 占位,
  VORBEL_AI_MEMORY_DIR: 占位,
  VORBEL_TIANAPI_KEY: 占位,
  VORBEL_QWEATHER_API_HOST: 占位,
  VORBEL_QWEATHER_DEVELOPER_ID: 占位,
  VORBEL_QWEATHER_PROJECT_ID: 占位,
  VORBEL_QWEATHER_CREDENTIAL_ID: 占位,
  VORBEL_QWEATHER_PRIVATE_KEY: 占位,
  VORBEL_RTC_APP_KEY: 占位,
  VORBEL_TTS_BASE_URL: 'https://speech.invalid',
  VORBEL_TTS_SIGN_SECRET: 占位,
  VORBEL_VOICE_VOLC_ACCESS_KEY_ID: 占位,
  VORBEL_VOICE_VOLC_SECRET_KEY: 占位,
  VORBEL_VOICE_TTS_TOKEN: 占位,
  DB_TYPE: 'sqlite',
  DB_PATH: './db/prod-web.db',
  DB_BACKUP_PATH: './db',
  DB_BACKUP_PREFIX: 'backup_',
  DB_BACKUP_AUTO_PREFIX: 'auto_',
  DB_BACKUP_RETENTION_DAYS: '7',
  APP_PORT: '36150',
  WEB_PORT: '36151',
  WEB_HMR_PORT: '36152',
  DEFAULT_SYSTEM_PWD: '',
  UPLOAD_MAX_FILE_SIZE: '50',
  VORBEL_STORAGE_PATH: 占位,
  DEFAULT_JWT_SECRET: 占位,
};

export function getRawEnv<T>(模式: z.ZodType<T>): T {
  // Injected settings are spread last, so they win over the defaults; a key present with undefined
  // also hides its default.
  return 模式.parse({ ...设置表, ...(typeof __BUILD_SETTINGS__ === 'undefined' ? {} : __BUILD_SETTINGS__) });
}

/**
 * Removes a single trailing slash, so '/api/' becomes '/api' and a path starting with a slash can
 * be appended without doubling it.
 */
const 地址 = z.string().transform((值) => 值.replace(/\/$/, ''));

/**
 * z.object strips keys it does not list, so the rest of 设置表 is absent from the result. LOCAL_MODE
 * is compared with 'true' because boolean coercion would turn the text 'false' into true.
 */
export const 环境变量 = getRawEnv(
  z.object({
    BUILD_TARGET: z.enum(['web', 'pure-frontend']),
    NODE_ENV: z.enum(['production', 'development', 'test']),
    DEBUG_NAME: z.string(),
    VORBEL_API_BASE_URL: 地址,
    VORBEL_UPDATE_API_BASE_URL: 地址.optional(),
    VORBEL_FILING_NUMBER: z.string(),
    VORBEL_COMPANY_NAME: z.string(),
    VORBEL_SUPPORT_EMAIL: z.string(),
    VORBEL_SUPPORT_QR_URL: z.string(),
    LOCAL_MODE: z.enum(['true', 'false']).transform((值) => 值 === 'true'),
    DEFAULT_SYSTEM_USER: z.string(),
    JWT_EXPIRES_IN: z.string(),
    BCRYPT_ROUNDS: z.coerce.number().int(),
    DB_PATH: z.string(),
    UPLOAD_MAX_FILE_SIZE: z.coerce.number(),
  }),
);

export function 获得环境变量(): typeof 环境变量 {
  // Hands out the shared object itself, not a copy, so a change made by one caller would be seen
  // by the others.
  return 环境变量;
}

/** 纯前端的构建里没有远端服务：只有它才回答的请求，不问就是了。 */
export const 有远端服务 = 环境变量.BUILD_TARGET === 'web';
