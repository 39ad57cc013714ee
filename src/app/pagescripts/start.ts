import { outlastFullStorage } from './fullstorage';
import { startOutsideServices } from './outside';
import { startSession } from './session';

outlastFullStorage();
startSession();
startOutsideServices();
