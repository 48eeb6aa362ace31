// The game says which language it wants ("?lang=jp"); otherwise it is the browser's.
const asked = new URLSearchParams(location.search).get('lang');
const language = { en: 'en', jp: 'ja', cn: 'zh-CN', tw: 'zh-TW' }[asked] ?? navigator.language;
const wanted = ['zh-TW', 'zh-CN', 'ja'].find((one) => language.startsWith(one)) ?? 'en';
document.querySelector(`section[lang="${wanted}"]`).classList.add('shown');
document.documentElement.lang = wanted;
