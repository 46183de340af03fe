// Changes single tables and cells of a file in content/Configs, and leaves the rest of its text as it is.
const fs = require('fs');

const WIDTH = 120;
const show = (value) => (Array.isArray(value) ? `[${value.map(show).join(', ')}]` : JSON.stringify(value));

// A row is a list of groups of columns. Each group begins a line.
function showRow(groups) {
  const lines = [];
  for (const group of groups) {
    Object.entries(group).forEach(([column, value], index) => {
      const cell = `"${column}": ${show(value)},`;
      if (index > 0 && `     ${lines.at(-1)} ${cell}`.length < WIDTH) lines[lines.length - 1] += ` ${cell}`;
      else lines.push(cell);
    });
  }
  return `    {${lines.join('\n     ').slice(0, -1)}}`;
}

class TableFile {
  constructor(name) {
    this.name = name;
    this.path = `${__dirname}/../../content/Configs/${name}.json`;
    this.text = fs.readFileSync(this.path, 'utf8');
  }

  // With those of the file that it is like, as they stand there.
  get tables() {
    const own = JSON.parse(this.text);
    return own.like ? { ...new TableFile(own.like.replace(/^Configs\/|\.json$/g, '')).tables, ...own } : own;
  }

  setTable(name, rows) {
    const list = rows.length ? `[\n${rows.map(showRow).join(',\n')}\n  ]` : '[]';
    this.replace(new RegExp(`(?<=^  "${name}": )(\\[\\]|\\[\\n[^]*?^  \\])`, 'm'), () => list);
  }

  // In the first row that has this id and this column. A number stays aligned with those around it.
  setCell([idColumn, id], column, value) {
    const cell = new RegExp(`("${idColumn}": +${id},[^}]*?"${column}":)( +)([\\d.]+)`);
    this.replace(cell, (_, head, pad, old) => head + ` ${value}`.padStart(pad.length > 1 ? (pad + old).length : 0));
  }

  replace(pattern, replacement) {
    if (!pattern.test(this.text)) throw new Error(`${this.path} has nothing like ${pattern}`);
    this.text = this.text.replace(pattern, replacement);
  }

  get isSaved() {
    return this.text === fs.readFileSync(this.path, 'utf8');
  }

  save() {
    if (!this.isSaved) fs.writeFileSync(this.path, this.text);
  }
}

module.exports = { TableFile, show };
