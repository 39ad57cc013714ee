import { getQueryStrings } from '../wire/launchdata.ts';
import { isPicture, picture, player, videoFrame } from './mediaelements.ts';
import { contentAddress, element, queryOfParent, showNotice, write } from './page.ts';

const { _coursetype, _url = '' } = getQueryStrings(queryOfParent());
const address = contentAddress(_url);
const holder = element('url-wrapper');
const setProgress = () => write('singlefilestatus', 'completed');

holder.hidden = false;
element('waiting').hidden = true;
element('tryAgain').addEventListener('click', () => location.reload());
if (!address) showNotice('nothingToPlay');
else if (_coursetype === 'Audio Course') holder.append(player('audio', address, setProgress));
else if (_coursetype === 'Video Course') holder.append(player('video', address, setProgress));
else if (isPicture(address)) holder.append(picture(address));
else if (_coursetype === 'You Tube Course') holder.append(videoFrame(address, '853'));
else showNotice('nothingToPlay');
