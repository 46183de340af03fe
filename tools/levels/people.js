// Who plays. Seconds for a tap; from and until when something to do is noticed; the share that is overlooked, and for
// how much longer; and 1 for whoever gives out rooms without a look at what is wished for.
const PEOPLE = {
  good: [0.5, 0.2, 0.6],
  average: [0.8, 0.4, 1.5, 0.06, 6],
  clumsy: [1.05, 0.6, 2.2, 0.15, 9],
  casual: [1.25, 0.8, 2.8, 0.15, 10],
  beginner: [1.5, 1, 3.5, 0.2, 12, 1],
};
const LOSSES = 5; // after which nobody may be stuck

const askFor = (person, tries) => Array(tries).fill(person.join('/')).join();
const asMany = (name, tries) => askFor(PEOPLE[name], tries);
// Those who could get stuck. Lost levels have told them that rooms must fit.
const slowOnes = (tries) => ['casual', 'beginner'].map((name) => askFor(PEOPLE[name].slice(0, 5), tries)).join();

module.exports = { PEOPLE, LOSSES, asMany, slowOnes };
