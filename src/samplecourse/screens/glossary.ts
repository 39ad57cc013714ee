/* The glossary: a bar of letters, and the terms of the chosen one. */

/** Builds the panel. It opens with the letter of the first term. */
function generateGlossary(): void {
  const { alphabets = [], wordlist = [] } = getTopicData('glossary.xml') ?? {};
  keywords = wordlist;
  const letters = alphabets.map(
    ({ id, letter }) => `
      <div class="letter" id="letter${id}" data-id="${id}">
        <button type="button" id="letter_link${id}" ${getWordsForID(id).length ? '' : 'disabled'}>${letter}</button>
      </div>`,
  );
  setMarkup(
    '.glossary-container',
    `<div class="label-container"><div class="new-tab">${letters.join('')}</div></div>
    <div class="glossary-data-container"><div class="words-conatiner"><div class="glossaryContent">
      <div class="mid-glossaryWrap"><div class="glossary"></div></div>
    </div></div></div>`,
  );
  bindGlossaryClick();
  showLetter(wordlist[0]?.id ?? '');
}

/** Arms the letters that have terms. */
function bindGlossaryClick(): void {
  relisten('.label-container .letter:has(:enabled)', 'click', glossaryLetterHandler);
}

function glossaryLetterHandler({ currentTarget }: Event): void {
  showLetter((currentTarget as HTMLElement).dataset['id'] ?? '');
}

function showLetter(id: string): void {
  for (const letter of all('.label-container .letter')) {
    letter.querySelector('button')?.setAttribute('aria-pressed', String(letter.dataset['id'] === id));
  }
  const entries = getWordsForID(id).map(
    ({ word, desc }) => `
      <details class="panel" open>
        <summary class="mainword"><h3>${word}</h3></summary>
        <div class="glossary-desc"><p>${desc}</p></div>
      </details>`,
  );
  setMarkup(
    '.glossary',
    `<div id="accordion_gloss" class="panel-group">${entries.join('')}<div class="bottom_patch"></div></div>`,
  );
}

/** The terms of a letter, in the order of the record. */
function getWordsForID(id: string | number): GlossaryTerm[] {
  return keywords.filter((term) => term.id === String(id));
}

/** Opens the panel with the letter chosen last. */
function glossaryHandler(): void {
  hide('.session_time');
  show('.glossery_itext, #glossary-panel, .footer-ovarlay');
  removeClass('#glossary-panel', 'normalFadeOut');
  addClass('#glossary-panel', 'normalFadeIN');
  pauseAllAnim();
  help_removeani();
}

/** For a word of a screen that leads to its entry. */
function glossaryWordHandler({ currentTarget }: Event): void {
  getDescForWord((currentTarget as HTMLElement).textContent);
}

/** Opens the entry of one word among those of its letter. */
function getDescForWord(word: string): void {
  const term = keywords.find((entry) => entry.word === word.trim());
  if (!term) return;
  showLetter(term.id);
  for (const entry of all('#accordion_gloss details') as HTMLDetailsElement[])
    entry.open = entry.querySelector('h3')?.innerHTML === term.word;
}
