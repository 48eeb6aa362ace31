// Reads names of pictures, one a line, and prints an object of name and SVG. The names:
//   emoji:dragon                         of fluent-emoji
//   icon:crossed-swords                  of game-icons: one colour, that of `color` around it
//   portrait:hair=long01&eyes=variant03  of adventurer: what isn't given follows from the rest
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { createAvatar } from '@dicebear/core';
import * as adventurer from '@dicebear/adventurer';

const require = createRequire(import.meta.url);
const collections = { emoji: 'fluent-emoji', icon: 'game-icons' };

function icon(kind, name) {
  const collection = require(`@iconify-json/${collections[kind]}/icons.json`);
  const found = collection.icons[name] ?? collection.icons[collection.aliases?.[name]?.parent];
  if (!found) return null;
  const width = found.width ?? collection.width, height = found.height ?? collection.height;
  // The emoji's inner shadows are cut out with an alpha of 0 or 1. With the real alpha, edges stay smooth.
  const body = found.body.replaceAll('0 0 0 127 0', '0 0 0 1 0');
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${body}</svg>`;
}

function portrait(look) {
  const options = { seed: look, backgroundColor: ['transparent'], glassesProbability: 0, earringsProbability: 0, featuresProbability: 0 };
  for (const [key, value] of new URLSearchParams(look)) {
    const known = adventurer.schema.properties[key]?.items?.enum;
    if (known && !value.split(',').every((part) => known.includes(part))) return null;
    options[key] = key.endsWith('Probability') ? Number(value) : value.split(',');
    if (`${key}Probability` in options) options[`${key}Probability`] = 100;
  }
  // Without the mask that cuts off what reaches out of the square: high and long hair.
  const unwanted = /<metadata.*?<\/metadata>|<mask id="viewboxMask">.*?<\/mask>| mask="url\(#viewboxMask\)"/gs;
  return createAvatar(adventurer, options).toString().replace(unwanted, '');
}

const drawn = {};
for (const name of readFileSync(0, 'utf8').split('\n').filter(Boolean)) {
  const colon = name.indexOf(':');
  const kind = name.slice(0, colon), rest = name.slice(colon + 1);
  drawn[name] = kind === 'portrait' ? portrait(rest) : kind in collections ? icon(kind, rest) : null;
}
process.stdout.write(JSON.stringify(drawn));
