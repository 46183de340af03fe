#!/usr/bin/env node
// Writes the levels of all hotels, or of those named, into their tables, with goals that are measured by playing.
//   tools/levels/make.js [--again] [HOTEL...]     --again: also plays the levels that haven't changed
const { execFile, execFileSync } = require('child_process');
const crypto = require('crypto');
const fs = require('fs');
const { promisify } = require('util');
const { Career } = require('./career');
const { GOALS, unfold, playOf, rowOf, residentsOf, openingOf, listOf, sum } = require('./rows');
const { TableFile, show } = require('./tables');

const PROJECT = `${__dirname}/../..`;
const MEASURED = `${__dirname}/measured.json`;
const BUILD = '. tools/setup.sh && build Release build/play measure';
const PROCESSES = 2;
const PACES = [0.4, 0.6, 0.8]; // seconds for a tap: a level is played once at each
const BEGINNERS = { lastLevelId: 11010, paces: [0.4, 1, 1.2] }; // and without upgrades
const RULES_OF_HASTE = ['noLostGuest', 'noMissedOrder']; // one unlucky moment breaks them, so they are tried more often
const SHARES = { easy: 0.75, fair: 0.85, hard: 0.9, most: 0.95 }; // of the worst result, which make the goal
const FIRST_SHARES = { easy: 0.7, fair: 0.8, hard: 0.88, most: 0.94 }; // in the first hotel
const SPARE_TIME = 1.35;
const shareOf = (level, grade) => (level.id < 12000 ? FIRST_SHARES : SHARES)[grade];
const LOOP = { levels: 4, rounds: 4, boosters: ['604,2', '601,2', '605,2', '602,2'], diamonds: '101,10' };
const UNMEASURED = { value: 1, seconds: 300 };

const measured = fs.existsSync(MEASURED) ? JSON.parse(fs.readFileSync(MEASURED, 'utf8')) : {};
const complaints = [];
const worst = (level) => Math.min(...measured[level.id][level.goal]);
const roundDown = (value, step) => Math.floor(value / step) * step;

function goalOf(level) {
  if (level.fixed) return { value: level.fixed[0], seconds: level.fixed[1] };
  if (!measured[level.id]) return UNMEASURED;
  return {
    value: roundDown(worst(level) * shareOf(level, level.grade), level.goal === 'coins' ? 10 : 1),
    seconds: roundDown(Math.max(...measured[level.id].seconds) * SPARE_TIME + 5, 5),
  };
}

// The last levels come again with the same guests, so their goals can rise only towards what these have to give.
function loopRows(levels, steepness) {
  const spare = (level) => {
    if (!measured[level.id]) return 0;
    return Math.max(0, worst(level) * shareOf(level, 'most') - goalOf(level).value);
  };
  return listOf(LOOP.rounds, (round) => {
    const rises = GOALS.map((goal, type) => {
      const spares = levels.slice(-LOOP.levels).filter((level) => level.goal === goal).map(spare);
      const rise = spares.length ? (Math.min(...spares) * steepness * (round + 1)) / LOOP.rounds : 0;
      return [`ObjectiveValue${type}`, roundDown(rise, goal === 'coins' ? 5 : 1)];
    });
    return [
      { Id: round + 1, ...Object.fromEntries(rises) },
      { Timeout: 5 * (round + 1), RoomStayTime: [0, 0] },
      { Chapter: [2, LOOP.levels], Reward1: LOOP.boosters[round], Reward2: LOOP.diamonds },
    ];
  });
}

function write({ id, levels, isEvent }) {
  const file = new TableFile(`Map${id}Config/mapconfigs`);
  file.setTable('level', levels.map((level) => rowOf(level, goalOf(level))));
  file.setTable('specialguest', levels.flatMap(residentsOf));
  file.setTable('hoteltimeline', levels.filter((level) => level.opening).map(openingOf));
  file.setTable('levelloop', loopRows(levels, 1));
  if (file.tables.levelloopcalm) file.setTable('levelloopcalm', loopRows(levels, 0.5));
  for (const level of levels) {
    for (const facility of level.brings) file.setCell(['ItemId', facility], 'UnlockLevelId', level.id);
  }
  file.save();

  const world = new TableFile('UserGroup/world');
  world.setCell(['MapId', id], 'StarLevel', isEvent ? 0 : levels.length);
  world.setCell(['MapId', id], 'LevelCount', levels.length);
  world.setCell(['MapId', id], 'LoopLevelCount', LOOP.levels);
  world.setCell(['MapId', id], 'LevelLimit', levels.length + LOOP.levels * LOOP.rounds);
  world.save();
}

// Of all in the tables that decides how a level goes.
function fingerprint(level, tables, request) {
  const facilities = tables.upgradedata.map(({ Coins, Diamond, DeliveryTime, ...work }) => work);
  const causes = [playOf(level), residentsOf(level), tables.guestgroup, facilities, request];
  return crypto.createHash('sha1').update(JSON.stringify(causes)).digest('hex').slice(0, 8);
}

function saveMeasured() {
  const showCells = (cells) => Object.entries(cells).map(([name, value]) => `"${name}": ${show(value)}`).join(', ');
  const lines = Object.entries(measured).map(([id, cells]) => `  "${id}": {${showCells(cells)}}`);
  fs.writeFileSync(MEASURED, `{\n${lines.join(',\n')}\n}\n`);
}

async function measure(level, tables, bought, isAgain) {
  const [paces, upgrades] = level.id <= BEGINNERS.lastLevelId ? [BEGINNERS.paces, {}] : [PACES, bought];
  const tries = level.rules.some((rule) => RULES_OF_HASTE.includes(rule)) ? 3 : 1;
  const request = [level.id, listOf(tries, () => paces).join(), Object.entries(upgrades).flat().join()];
  const of = fingerprint(level, tables, request);
  if (measured[level.id]?.of === of && !isAgain) return;
  const { stdout } = await promisify(execFile)(`${PROJECT}/build/play/measure`, request);
  const runs = stdout.split('\n').filter((line) => line.startsWith('{')).map((line) => JSON.parse(line));
  const results = Object.keys(runs[0]).map((name) => [name, runs.map((run) => run[name])]);
  measured[level.id] = { of, upgrades: Object.entries(upgrades).flat().map(Number), ...Object.fromEntries(results) };
  saveMeasured();
}

function judge(level, before) {
  const complain = (what) => complaints.push(`${level.id}: ${what}`);
  const { value, seconds } = goalOf(level);
  const results = measured[level.id];
  if (sum(results.mistakes) > 0) complain(`the player breaks its rules: ${show(results.mistakes)}`);
  if (value < 1 || value > worst(level)) complain(`its goal is ${value}, the player gets ${show(results[level.goal])}`);
  if (seconds < Math.max(...results.seconds)) complain(`${seconds} s are too few: ${show(results.seconds)}`);
  if (before?.grade === 'hard' && level.grade !== 'easy') complain('it follows a hard level, and is not easy');
}

async function playThrough({ id, levels, isEvent }, isAgain) {
  const { tables } = new TableFile(`Map${id}Config/mapconfigs`);
  const career = new Career(tables);
  for (const [index, level] of levels.entries()) {
    await measure(level, tables, isEvent ? {} : career.upgradesAt(level.id), isAgain);
    judge(level, levels[index - 1]);
    const { pay, seconds } = measured[level.id];
    career.win(level.id, Math.min(...pay), Math.min(...seconds));
  }
  const minutes = Math.round(career.seconds / 60);
  console.log(`hotel ${id}: ${minutes} minutes of play pay ${career.earned}, its upgrades cost ${career.priceOfAll}`);
}

async function main(words) {
  const named = words.filter((word) => word !== '--again');
  const ids = named.length ? named : fs.readdirSync(`${__dirname}/hotels`).map((name) => parseInt(name));
  const hotels = ids.map((id) => require(`./hotels/${id}`)).map((hotel) => ({ ...hotel, levels: unfold(hotel) }));

  hotels.forEach(write);
  execFileSync('bash', ['-c', BUILD], { cwd: PROJECT, stdio: 'inherit' });
  const waiting = [...hotels];
  const work = async () => {
    while (waiting.length) await playThrough(waiting.shift(), words.includes('--again'));
  };
  await Promise.all(listOf(PROCESSES, work));
  hotels.forEach(write);

  for (const complaint of complaints.sort()) console.error(complaint);
  process.exitCode = complaints.length ? 1 : 0;
}

main(process.argv.slice(2));
