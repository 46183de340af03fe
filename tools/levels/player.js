// Lets the tests' player play levels: Measure.cpp tells what its words mean.
const { execFile, execFileSync } = require('child_process');
const os = require('os');
const { promisify } = require('util');

const PROJECT = `${__dirname}/../..`;
const BUILD = '. tools/setup.sh && build Release build/play measure'; // plays ten times as fast as a build for tests
const jobs = process.argv.find((word) => word.startsWith('--jobs='));
let freeCores = jobs ? Number(jobs.slice('--jobs='.length)) : os.availableParallelism();
const waiting = [];

const build = () => execFileSync('bash', ['-c', BUILD], { cwd: PROJECT, stdio: 'inherit' });

// A row of results for each who played. Callers may ask for all at once: as many play as there are cores.
async function play(...words) {
  if (freeCores > 0) freeCores -= 1;
  else await new Promise((begin) => waiting.push(begin));
  try {
    const { stdout } = await promisify(execFile)(`${PROJECT}/build/play/measure`, words.map(String));
    return stdout.split('\n').filter((line) => line.startsWith('{')).map((line) => JSON.parse(line));
  } finally {
    if (waiting.length) waiting.shift()();
    else freeCores += 1;
  }
}

module.exports = { build, play };
