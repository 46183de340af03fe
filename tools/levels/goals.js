// Sets goals and times by what people reached (measured.json).
const { median, roundUp, sorted } = require('./clock');

const TRIES = 6; // that an average and a casual player have; and an average one twice as many in hard levels
const LOST_BY_AVERAGE = [1, 2, 3, 4, 4]; // of these, by world; but for them, and in the first hotel, none
const LOST_BY_CASUAL = { easy: 1, fair: 1, hard: TRIES };
const FIRST_LOST_BY_CASUAL = { easy: 1, fair: 1, hard: 3 };
const MOST_REACHED = { easy: 1.45, fair: 1.4, hard: 1.2, matches: 1.2 }; // of the goal, by an average player
const FIRST_MOST_REACHED = { easy: 1.45, fair: 1.35, hard: 1.25 }; // in the first hotel
const FOR_ALL = 0.97; // of the worst try, where none may be lost
const FOR_THE_SLOW = { coins: 0.93, likes: 0.88, smiles: 0.85, matches: 0.88 }; // of their worst try after many losses
const SPARE_FOR_OTHERS = 1.1; // some are slower than all who were measured

const roundDown = (value, step) => Math.floor(value / step) * step;

// A try that breaks a rule counts as nothing.
function forQuickOnes({ id, grade, goal, rules, isLast }, results) {
  const isFirstHotel = id < 12000;
  const lost = grade === 'hard' && !isFirstHotel ? LOST_BY_AVERAGE[Math.floor(id / 10000) - 1] : 0;
  const tries = sorted(results.average).filter((result) => result > 0);
  if (!tries.length) return 0;
  const lostByGoal = Math.max(lost - (results.average.length - tries.length), 0);
  const forAverage = tries[lostByGoal] * (lostByGoal || goal === 'matches' ? 1 : FOR_ALL);
  const lostByCasual = (isFirstHotel ? FIRST_LOST_BY_CASUAL : LOST_BY_CASUAL)[grade];
  const isHardByRule = isLast && rules.some((rule) => ['noLostGuest', 'noMissedOrder'].includes(rule));
  const forCasual = isHardByRule ? 0 : (sorted(results.casual)[lostByCasual] ?? forAverage);
  const mostReached = isFirstHotel ? FIRST_MOST_REACHED[grade] : (MOST_REACHED[goal] ?? MOST_REACHED[grade]);
  const forTension = median(tries) / mostReached;
  return Math.min(Math.max(forCasual, forTension), forAverage, ...results[goal]);
}

const forSlowOnes = ({ goal }, { stuck }) => FOR_THE_SLOW[goal] * Math.min(...stuck.filter((result) => result > 0));

function goalFor(level, results) {
  if (level.fixed) return { value: level.fixed[0], seconds: level.fixed[1] };
  if (!results?.clock) return { value: 1, seconds: 300 };
  const value = Math.min(forQuickOnes(level, results), forSlowOnes(level, results));
  return {
    value: roundDown(value, level.goal === 'coins' ? 10 : 1),
    seconds: roundUp(results.clock * SPARE_FOR_OTHERS, 5),
  };
}

const triesOf = ({ grade }) => (grade === 'hard' ? TRIES * 2 : TRIES);

module.exports = { TRIES, triesOf, goalFor, roundDown };
