// Each language build of the game has an id of its own, which ends with its language: "hexhaven-ja".
const id = new URLSearchParams(location.search).get('g') ?? navigator.language;
const wanted = ['zh-TW', 'zh-CN', 'ja'].find((language) => id.endsWith(language)) ?? 'en';
document.querySelector(`section[lang="${wanted}"]`).classList.add('shown');
document.documentElement.lang = wanted;
