/** Runs by itself before the application is loaded: see "polyfills" in angular.json. */
import { receiveArrival } from './arrival';
import { outlastFullStorage } from './fullstorage';
import { startAhead } from './headstart';
import { startOutsideServices } from './outside';
import { startSession } from './session';

outlastFullStorage();
receiveArrival();
// A stale session must be gone before anything reads the store.
startSession();
startAhead();
startOutsideServices();
