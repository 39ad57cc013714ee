/** Runs by itself before the application is loaded: `tools/startpage.ts` writes it into the page. */
// First: others read the storage as soon as they are loaded.
import './nostorage';
import { receiveArrival } from './arrival';
import { showSignIn } from './earlysignin';
import { outlastFullStorage } from './fullstorage';
import { startAhead } from './headstart';
import { startOutsideServices } from './outside';
import { startSession } from './session';

outlastFullStorage();
receiveArrival();
// A stale session must be gone before anything reads the store.
startSession();
startAhead(showSignIn);
startOutsideServices();
