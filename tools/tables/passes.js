// Writes content/Configs/UserGroup/bundlebp*.json: which product sells each bundle of a season pass. The products named
// hotel.bpfarm2022.1, .2 and so on in the shop's table are the bundles 1, 2 and so on of that pass.
const fs = require('fs');

const configs = `${__dirname}/../../content/Configs`;
const { shop } = JSON.parse(fs.readFileSync(`${configs}/CommonConfig/game.json`, 'utf8'));
const passes = new Map();
for (const { Id, Product_Id } of shop) {
  const [, pass, bundle] = Product_Id.match(/^hotel\.(bp\w+)\.(\d+)$/) || [];
  if (!pass) continue;
  const rows = passes.get(pass) || passes.set(pass, []).get(pass);
  rows.push(`    {"Id": ${rows.length + 1}, "GroupId": ${bundle}, "UserGroup": 0, "ShopItemId": ${Id}}`);
}
for (const [pass, rows] of passes) {
  fs.writeFileSync(`${configs}/UserGroup/bundle${pass}.json`, `{
  "bundle": [
${rows.join(',\n')}
  ],

  "rules": [
    {"GroupName": "everybody", "GroupId": 0, "Desc": "players without a group of their own"}
  ]
}
`);
}
