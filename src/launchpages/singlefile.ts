import { getQueryStrings } from '../wire/launchdata.ts';
import { elementFor } from './mediaelements.ts';
import { contentAddress, element, queryOfParent, showNotice, write } from './page.ts';

const { _coursetype = '', _url = '' } = getQueryStrings(queryOfParent());
const address = contentAddress(_url);
const holder = element('url-wrapper');
const setProgress = () => write('singlefilestatus', 'completed');

holder.hidden = false;
element('waiting').hidden = true;
element('tryAgain').addEventListener('click', () => location.reload());
const shown = address && elementFor(_coursetype, address, setProgress);
if (shown) holder.append(shown);
else showNotice('nothingToPlay');
