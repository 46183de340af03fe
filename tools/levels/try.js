#!/usr/bin/env node
// Shows how people fare in levels as their tables have them now. README.md tells what its columns mean.
//   tools/levels/try.js [--tries=N] [--jobs=N] [LEVEL or HOTEL...]      all hotels, when none is named
const fs = require('fs');
const { Career } = require('./career');
const { newsOf } = require('./news');
const { PEOPLE, LOSSES, asMany, slowOnes } = require('./people');
const { build, play } = require('./player');
const { unfold, sum } = require('./rows');
const { TableFile } = require('./tables');

const TRIES = 4; // of the average player; all others have half as many
const SEED = 100; // other guests than those by whom the goals were set

const measured = JSON.parse(fs.readFileSync(`${__dirname}/measured.json`, 'utf8'));
const mean = (numbers) => sum(numbers) / numbers.length;
const median = (numbers) => [...numbers].sort((one, other) => one - other)[Math.floor(numbers.length / 2)];
const lengthOf = ({ seconds, timeOut }) => Math.min(seconds, timeOut);
const decidedAt = (run) => Math.min((run.decided || lengthOf(run)) / lengthOf(run), 1);
const percent = (runs) => Math.round(mean(runs.map(({ won }) => won)) * 100);

const COLUMNS = [
  ['level', 5, ({ level }) => level.id],
  ...Object.keys(PEOPLE).map((name) => [name, 8, ({ runs }) => percent(runs[name])]),
  [`after ${LOSSES}`, 8, ({ runs }) => percent(runs.stuck)],
  ['reached', 8, ({ runs }) => `${Math.round(median(runs.average.map(({ inTime, goal }) => inTime / goal)) * 100)}%`],
  ['decided', 8, ({ runs }) => `${Math.round(median(runs.average.map(decidedAt)) * 100)}%`],
  ['seconds', 8, ({ runs }) => Math.round(mean(runs.average.map(({ seconds }) => seconds)))],
  ['idle', 5, ({ runs }) => Math.round(mean(runs.average.map(({ idle }) => idle)))],
  ['longest', 8, ({ runs }) => Math.max(...runs.average.map(({ longestIdle }) => longestIdle))],
  ['coins', 6, ({ runs }) => Math.round(mean(runs.average.map(({ pay }) => pay)))],
];
const showRow = (cells) => cells.map((cell, index) => String(cell).padStart(COLUMNS[index][1])).join(' ');

function describe({ level, news }) {
  const kind = [level.goal, level.fixed ? 'by hand' : level.grade, level.type, ...level.rules];
  return `  ${kind.filter(Boolean).join(' ')}${news.length ? `   new: ${news.join(', ')}` : ''}`;
}

async function tryOut(level, tries) {
  const upgrades = (measured[level.id]?.upgrades ?? []).join();
  const half = Math.ceil(tries / 2);
  const names = Object.keys(PEOPLE).flatMap((name) => Array(name === 'average' ? tries : half).fill(name));
  const [firstTries, stuck] = await Promise.all([
    play(level.id, names.map((name) => asMany(name, 1)).join(), upgrades, 0, SEED),
    play(level.id, slowOnes(half), upgrades, LOSSES, SEED),
  ]);
  const runsOf = (name) => [name, firstTries.filter((_, index) => names[index] === name)];
  return { ...Object.fromEntries(Object.keys(PEOPLE).map(runsOf)), stuck };
}

const rewards = (reward) => [...reward.matchAll(/(\d+),(\d+)/g)].map(([, id, count]) => [Number(id), Number(count)]);
const coinsIn = (reward, coin) => sum(rewards(reward).map(([id, count]) => (id === coin ? count : 0)));

// Who wins everything at the first try, and buys the cheapest upgrade whenever there are coins for it.
function spend(id, results, purse) {
  const { tables } = new TableFile(`Map${id}Config/mapconfigs`);
  const { worlds, maps } = new TableFile('UserGroup/world').tables;
  const { CoinId } = worlds.find(({ WorldId }) => WorldId === maps.find(({ MapId }) => MapId === id).WorldId);
  const career = new Career(tables, { coins: purse[CoinId] ?? 0, spends: 1 });
  let first = 0;
  for (const { level, runs } of results) {
    const coins = mean(runs.average.map(({ pay }) => pay)) + coinsIn(level.reward, CoinId);
    career.win(level.id, coins, mean(runs.average.map(({ seconds }) => seconds)));
    if (level.number === 1) first = career.arrivals.size;
  }
  purse[CoinId] = career.earned - career.spent;
  const late = [...career.arrivals.values()].filter((seconds) => seconds > career.seconds).length;
  return (
    `its first level leaves coins for ${first} upgrades, and the last one ${Math.round(purse[CoinId])} coins; of ` +
    `${career.steps.length} upgrades ${career.steps.length - career.arrivals.size} can't be paid and ${late} come late`
  );
}

function longestWithoutNews(results) {
  let longest = 0;
  let now = 0;
  for (const { news } of results) longest = Math.max(longest, (now = news.length ? 0 : now + 1));
  return longest;
}

function showHotel(id, results, purse) {
  const all = (name) => percent(results.flatMap(({ runs }) => runs[name]));
  const wins = Object.keys(PEOPLE).map((name) => `${name} ${all(name)}%`);
  const minutes = Math.round(sum(results.map(({ runs }) => mean(runs.average.map(({ seconds }) => seconds)))) / 60);
  const afterLosses = `after ${LOSSES} losses ${all('stuck')}%`;
  console.log(`hotel ${id}: first tries won: ${wins.join(', ')}; ${afterLosses}; ${minutes} minutes`);
  console.log(`  ${spend(id, results, purse)}; at most ${longestWithoutNews(results)} levels without something new`);
}

async function main(words) {
  const named = words.filter((word) => !word.startsWith('--')).map(Number);
  const tries = Number(words.find((word) => word.startsWith('--tries='))?.slice('--tries='.length) ?? TRIES);
  const hotels = fs.readdirSync(`${__dirname}/hotels`).map((name) => require(`./hotels/${name}`));
  const news = newsOf(hotels.flatMap(unfold));
  const purse = {};
  build();
  const asked = hotels.map((hotel) => {
    const isWhole = named.includes(hotel.id) || (named.length === 0 && !hotel.isEvent);
    const levels = unfold(hotel).filter(({ id }) => isWhole || named.includes(id));
    const tryOne = async (level) => ({ level, news: [...news.get(level.id)], runs: await tryOut(level, tries) });
    return { id: hotel.id, isWhole, results: levels.map(tryOne) };
  });
  for (const { id, isWhole, results } of asked.filter((one) => one.results.length)) {
    console.log(showRow(COLUMNS.map(([name]) => name)));
    for await (const result of results) {
      console.log(showRow(COLUMNS.map(([, , cell]) => cell(result))) + describe(result));
    }
    if (isWhole) showHotel(id, await Promise.all(results), purse);
  }
}

main(process.argv.slice(2));
