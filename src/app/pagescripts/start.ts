import { startOutsideServices } from './outside';
import { startSession } from './session';

startSession();
startOutsideServices();
