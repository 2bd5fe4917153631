/** 壳里的页面从哪里来：iOS；Android 和鸿蒙，新的和旧的；桌面。换了壳的来源，要改这里和 README。 */
export const 壳的来源们 = ['capacitor://localhost', 'https://localhost', 'http://localhost', 'capacitor-electron://-'];
