/** Goods on a table, drawn in flat colours on a field of 400 by 300; they stand on the line at 232. */
const things = {
  inkStick: `<g transform="rotate(-14 200 180)"><rect x="96" y="150" width="210" height="62" rx="5" fill="#26221f"/>
<rect x="108" y="160" width="186" height="42" rx="3" fill="none" stroke="#b8924e" stroke-width="2"/>
<path d="M140,188q12,-22 24,0q12,-28 26,0q10,-18 22,0" fill="none" stroke="#b8924e" stroke-width="2.5"/>
<rect x="240" y="168" width="14" height="26" fill="#a93a32"/></g>`,
  brushes: `<g stroke-linecap="round"><path d="M118,66L222,208" stroke="#a8834a" stroke-width="11"/><path d="M222,208l17,23" stroke="#5b4634" stroke-width="15"/>
<path d="M238,230l11,15" stroke="#2b2420" stroke-width="7"/><path d="M186,58L258,204" stroke="#7c5a35" stroke-width="11"/>
<path d="M258,204l12,25" stroke="#6d5138" stroke-width="15"/><path d="M270,229l7,15" stroke="#2b2420" stroke-width="7"/>
<path d="M124,74l6,9M191,68l5,10" stroke="#e9dcc0" stroke-width="11"/></g>`,
  inkStone: `<ellipse cx="200" cy="232" rx="124" ry="10" fill="#000" opacity=".1"/><path d="M92,128q0,-12 12,-12h192q12,0 12,12l8,92q0,12 -12,12H96q-12,0 -12,-12z" fill="#4b5053"/>
<path d="M108,134h184l6,80H102z" fill="#5d6367"/><path d="M114,140h172l1,22q-86,28 -174,0z" fill="#23272a"/>
<path d="M112,190q40,-9 80,0t96,-2M110,202q60,-8 120,1t62,-2" fill="none" stroke="#7b8388" stroke-width="1.6"/>`,
  paper: `<g stroke="#d9cfbb"><path d="M84,206l180,-34 64,26 -182,38z" fill="#fffdf6"/><path d="M84,200l180,-34 64,26 -182,38z" fill="#fffdf6"/><path d="M84,194l180,-34 64,26 -182,38z" fill="#fffdf6"/>
<path d="M96,150q-4,-16 12,-20l170,-34q17,-2 19,14q1,14 -14,18l-170,34q-14,1 -17,-12z" fill="#f6efdf"/><ellipse cx="107" cy="147" rx="11" ry="15" transform="rotate(-10 107 147)" fill="#fffdf6"/><ellipse cx="107" cy="147" rx="5" ry="8" transform="rotate(-10 107 147)" fill="#e6dac2"/></g>
<path d="M178,116l8,33" stroke="#a93a32" stroke-width="9"/>`,
  books: `<g><rect x="92" y="200" width="216" height="30" rx="2" fill="#2f4a63"/><rect x="296" y="204" width="12" height="22" fill="#f3ead6"/><rect x="100" y="170" width="204" height="30" rx="2" fill="#39587a"/><rect x="292" y="174" width="12" height="22" fill="#f3ead6"/>
<path d="M132,170l24,-108 128,28 -20,80z" fill="#2f4a63"/><path d="M160,72l26,6 -14,70 -26,-6z" fill="#f6efdf"/><path d="M168,84l-8,46" stroke="#2b2420" stroke-width="5" stroke-dasharray="9 5"/>
<path d="M274,96l-14,70M262,106l18,4M258,124l18,4M254,142l18,4" stroke="#cfd8df" stroke-width="1.8"/></g>`,
  openBook: `<path d="M200,214q-62,-34 -134,-14l18,-104q66,-16 116,16q50,-32 116,-16l18,104q-72,-20 -134,14z" fill="#b38b59"/>
<path d="M200,204q-58,-30 -122,-14l16,-92q60,-12 106,18z" fill="#fbf5e7"/><path d="M200,204q58,-30 122,-14l-16,-92q-60,-12 -106,18z" fill="#f5ecd8"/>
<g stroke="#4a3d33" stroke-width="4" stroke-dasharray="8 5"><path d="M112,112l-9,66M130,112l-7,66M148,115l-5,68M166,121l-3,68M234,121l3,68M252,115l5,68M270,112l7,66"/></g><path d="M288,112l9,66" stroke="#b3423a" stroke-width="4" stroke-dasharray="8 5"/>`,
  compass: `<ellipse cx="200" cy="240" rx="96" ry="8" fill="#000" opacity=".1"/><rect x="98" y="56" width="204" height="184" rx="8" fill="#8a4a33"/><circle cx="200" cy="148" r="84" fill="#d9b25f"/>
<g fill="none" stroke="#6d4a1c"><circle cx="200" cy="148" r="72" stroke-width="14" stroke-dasharray="2 16.8"/><circle cx="200" cy="148" r="56" stroke-width="1.5"/><circle cx="200" cy="148" r="48" stroke-width="10" stroke-dasharray="3 9.6"/><circle cx="200" cy="148" r="36" stroke-width="1.5"/></g>
<circle cx="200" cy="148" r="26" fill="#fbf5e7"/><path d="M200,124l5,24h-10z" fill="#b3322b"/><path d="M200,172l5,-24h-10z" fill="#2b2420"/><path d="M98,148h204M200,56v184" stroke="#a93a32" stroke-width="1"/>`,
  coins: [
    [136, 168, '#a5793a'],
    [224, 132, '#b98d48'],
    [256, 206, '#96692f'],
  ]
    .map(
      ([
        x,
        y,
        colour,
      ]) => `<g transform="translate(${x},${y})"><circle r="46" cy="4" fill="#000" opacity=".12"/><circle r="46" fill="${colour}"/><circle r="39" fill="none" stroke="#5e431c" stroke-width="2"/><rect x="-12" y="-12" width="24" height="24" fill="#ece2d2" stroke="#5e431c" stroke-width="3"/>
<path d="M-5,-30h10M0,-34v12M-5,24h10M-5,30h10M-30,-5v10M-25,-5v10M25,-5v10M31,-5v10" stroke="#5e431c" stroke-width="3"/></g>`,
    )
    .join(''),
  stalks: `<g stroke-linecap="round" stroke-width="5">${Array.from({ length: 17 }, (_, index) => `<path d="M${74 + index * 4},${206 - index * 6}L${302 + index * 2},${222 - index * 8}" stroke="${['#a78a4c', '#bba263', '#8f7439'][index % 3]}"/>`).join('')}</g>
<path d="M176,98l26,122" stroke="#a93a32" stroke-width="9"/><path d="M188,160q-24,30 -8,62M190,160q8,34 28,58" fill="none" stroke="#a93a32" stroke-width="4"/>`,
  ruler: `<g transform="rotate(-12 200 160)"><rect x="44" y="132" width="312" height="52" rx="3" fill="#d6ab5c"/><path d="M44,158h312" stroke="#7a5620" stroke-width="1.5"/>
${Array.from({ length: 9 }, (_, index) => `<path d="M${44 + index * 39},132v52" stroke="#7a5620" stroke-width="1.5"/>`).join('')}
${Array.from({ length: 8 }, (_, index) => `<path d="M${57 + index * 39},146h13M${63 + index * 39},140v13" stroke="${index % 3 ? '#2b2420' : '#b3322b'}" stroke-width="3"/><path d="M${54 + index * 39},172h19" stroke="#7a5620" stroke-width="4" stroke-dasharray="3 5"/>`).join('')}</g>`,
  teaCaddy: `<ellipse cx="200" cy="234" rx="100" ry="8" fill="#000" opacity=".1"/><path d="M140,104h96q14,0 14,16v98q0,16 -14,16h-96q-14,0 -14,-16v-98q0,-16 14,-16z" fill="#5c3a28"/><rect x="146" y="78" width="84" height="28" rx="5" fill="#744c35"/>
<rect x="166" y="126" width="44" height="84" fill="#f0e3c8"/><path d="M188,140v58" stroke="#2b2420" stroke-width="11" stroke-dasharray="15 7"/>
<g fill="none" stroke="#3a2a1f" stroke-width="5" stroke-linecap="round"><path d="M268,226q14,-14 26,0M290,230q10,-16 26,-6M278,214q14,-10 24,4M306,216q12,-8 20,6"/></g>`,
  teapot: `<ellipse cx="196" cy="234" rx="106" ry="8" fill="#000" opacity=".1"/><path d="M104,170q-36,-10 -44,-44q18,6 26,22t28,12z" fill="#7a3d2b"/><path d="M282,140q56,-22 54,22t-62,42" fill="none" stroke="#7a3d2b" stroke-width="13"/>
<path d="M98,176q6,-52 98,-52t98,52q-4,56 -98,56t-98,-56z" fill="#8a4934"/><path d="M134,130q10,-22 62,-22t62,22q-62,12 -124,0z" fill="#9b5740"/><circle cx="196" cy="100" r="12" fill="#8a4934"/><path d="M120,168q14,-26 48,-32" fill="none" stroke="#b77a62" stroke-width="5" stroke-linecap="round"/>`,
  teaBowl: `<ellipse cx="200" cy="234" rx="70" ry="7" fill="#000" opacity=".1"/><path d="M94,120h212q-10,84 -74,106v8h-64v-8q-64,-22 -74,-106z" fill="#2a2421"/><ellipse cx="200" cy="120" rx="106" ry="24" fill="#5d4530"/><ellipse cx="200" cy="124" rx="94" ry="18" fill="#c9c8a0"/>
<g stroke="#b98b4a" stroke-width="1.8" opacity=".9">${Array.from({ length: 19 }, (_, index) => `<path d="M${106 + index * 10.4},${146 + Math.sin(index / 5.8) * 4}l${(9 - index) * 1.6},${34 + (index % 3) * 9}"/>`).join('')}</g>`,
  whisk: `<ellipse cx="200" cy="236" rx="58" ry="6" fill="#000" opacity=".1"/><rect x="178" y="58" width="44" height="74" rx="6" fill="#d8bd80"/><path d="M178,126h44v12h-44z" fill="#3a3029"/>
<g fill="none" stroke="#c7a763" stroke-width="3">${Array.from({ length: 15 }, (_, index) => `<path d="M${180 + index * 2.9},138q${(index - 7) * 6},44 ${(index - 7) * 5},94"/>`).join('')}</g>`,
  incense: `<ellipse cx="200" cy="234" rx="120" ry="8" fill="#000" opacity=".1"/><rect x="84" y="216" width="232" height="16" rx="8" fill="#6b4630"/><path d="M262,218L150,92" stroke="#5f4a35" stroke-width="5"/><circle cx="150" cy="92" r="4.5" fill="#d8542c"/>
<path d="M148,84q-22,-18 0,-36t4,-36" fill="none" stroke="#9b948a" stroke-width="4" stroke-linecap="round" opacity=".6"/>`,
  censer: `<ellipse cx="200" cy="238" rx="88" ry="7" fill="#000" opacity=".1"/><path d="M128,212l-8,26h22l8,-20M272,212l8,26h-22l-8,-20M190,220h20v18h-20z" fill="#7c5a26"/><path d="M104,136h192q14,92 -96,92t-96,-92z" fill="#a67c36"/><path d="M96,120h208v20H96z" fill="#b98f47"/>
<path d="M116,120q-8,-34 22,-34M284,120q8,-34 -22,-34" fill="none" stroke="#a67c36" stroke-width="11"/><path d="M124,158q4,34 36,50" fill="none" stroke="#d8b773" stroke-width="5" stroke-linecap="round"/>
<path d="M200,108q-18,-20 2,-40t-2,-42" fill="none" stroke="#9b948a" stroke-width="4" stroke-linecap="round" opacity=".6"/>`,
  sachet: `<path d="M200,30q-30,22 0,54" fill="none" stroke="#a93a32" stroke-width="4"/><path d="M200,82l62,66 -62,74 -62,-74z" fill="#4e7256" stroke="#3b5a43" stroke-width="3"/><path d="M200,104l42,45 -42,50 -42,-50z" fill="none" stroke="#dcc27b" stroke-width="2.5"/>
<path d="M200,182v-54M200,166q-24,-2 -24,-22q22,0 24,22M200,154q24,-2 24,-22q-22,0 -24,22" fill="#dcc27b" stroke="#dcc27b" stroke-width="2"/><circle cx="200" cy="228" r="7" fill="#c9a14c"/><path d="M192,236v44M200,236v50M208,236v44" stroke="#a93a32" stroke-width="4"/>`,
  notebook: `<path d="M128,62h150q8,0 8,8v160q0,8 -8,8H128z" fill="#f3ead6"/><path d="M122,56h148q8,0 8,8v160q0,8 -8,8H122z" fill="#7d9a86"/><path d="M122,56h22v176h-22z" fill="#5f7d69"/><rect x="176" y="82" width="36" height="92" fill="#fbf5e7"/><path d="M194,94v68" stroke="#2b2420" stroke-width="10" stroke-dasharray="12 6"/>
<circle cx="244" cy="204" r="12" fill="#c4573a"/><path d="M250,232v28l-8,-7 -8,7v-28z" fill="#a93a32"/>`,
  scroll: `<rect x="72" y="92" width="256" height="120" fill="#efe3c6"/><path d="M72,182q34,-66 66,-34t52,-44q34,70 66,32t72,26v50H72z" fill="#3f8577"/><path d="M72,196q48,-34 92,-10t84,-14t80,8v32H72z" fill="#2f5f7a"/><path d="M180,128q14,-26 28,6" fill="none" stroke="#d8b24f" stroke-width="3"/>
<g fill="#5b3a26"><rect x="58" y="80" width="18" height="144" rx="4"/><rect x="324" y="80" width="18" height="144" rx="4"/></g><g fill="#c9a14c"><rect x="61" y="68" width="12" height="14"/><rect x="61" y="222" width="12" height="14"/><rect x="327" y="68" width="12" height="14"/><rect x="327" y="222" width="12" height="14"/></g>`,
  qin: `<g transform="rotate(-16 200 160)"><path d="M30,128q10,-10 46,-8h190q12,12 26,0h46q32,0 36,36q-4,36 -36,36h-46q-14,-12 -26,0H76q-36,2 -46,-8z" fill="#4a2f22"/><g stroke="#e9dcc0" stroke-width="1.4">${Array.from({ length: 7 }, (_, index) => `<path d="M44,${138 + index * 6}H344"/>`).join('')}</g>
<g fill="#f3ead6">${[80, 104, 126, 152, 178, 206, 234, 258, 278, 296, 310].map((x) => `<circle cx="${x}" cy="129" r="3.4"/>`).join('')}</g><rect x="338" y="132" width="7" height="48" fill="#2b1a12"/></g>`,
  sutra: `<rect x="82" y="70" width="170" height="158" fill="#f6ecd4" stroke="#d9cfbb"/><g stroke="#c2452f" stroke-width="6" stroke-dasharray="11 6">${[106, 130, 154, 178, 202].map((x) => `<path d="M${x},88v122"/>`).join('')}</g><path d="M228,88v52" stroke="#c2452f" stroke-width="9" stroke-dasharray="14 5"/>
<path d="M278,196h44v36h-44z" fill="#b83a2a"/><path d="M284,182h32v14h-32z" fill="#efe3c6"/><g stroke-linecap="round"><path d="M344,60L284,158" stroke="#a8834a" stroke-width="9"/><path d="M283,160l-9,15" stroke="#4a372a" stroke-width="11"/><path d="M273,177l-5,8" stroke="#b83a2a" stroke-width="6"/></g>`,
  seals: `<ellipse cx="200" cy="236" rx="110" ry="8" fill="#000" opacity=".1"/><rect x="104" y="104" width="54" height="130" rx="3" fill="#c9a26c"/><path d="M110,120q24,20 42,6M110,168q20,-14 42,8" stroke="#b0834a" stroke-width="4" fill="none"/><rect x="176" y="84" width="54" height="150" rx="3" fill="#a9b58d"/><path d="M182,130q22,16 42,-4M182,190q22,-16 42,4" stroke="#8d9b72" stroke-width="4" fill="none"/>
<rect x="254" y="178" width="56" height="56" rx="2" fill="#b3322b"/><path d="M266,190h32M282,190v32M266,206h32M266,222h32" stroke="#fbf5e7" stroke-width="4.5"/>`,
}

export type Thing = keyof typeof things

export const isThing = (name: string): name is Thing => Object.hasOwn(things, name)

export const drawStillLife = (thing: Thing): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 300" width="800" height="600">
<rect width="400" height="300" fill="#ece2d2"/><rect y="214" width="400" height="86" fill="#ddcfb9"/>${things[thing]}</svg>`
