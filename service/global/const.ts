/** 系统配置只有一行，以它为编号。 */
export const 系统配置ID = 'SYSTEM_DEFAULT';
