// Looks for the API adapter: first in the parents of this window, then in the window that opened it.
var findAPITries = 0;
/**
 * Kept after the first find. While it is null, each call searches again.
 */
var apiHandle = null;

function findAPI(win) {
  // The topmost window is its own parent, which ends the climb.
  while (win.API == null && win.parent != null && win.parent != win) {
    findAPITries++;
    if (findAPITries > 7) {
      return null;
    }
    win = win.parent;
  }
  return win.API;
}

function getAPIHandle() {
  if (apiHandle == null) {
    apiHandle = findAPI(window);
    if (apiHandle == null && window.opener != null && typeof window.opener != 'undefined') {
      apiHandle = findAPI(window.opener);
    }
  }
  return apiHandle;
}

function doLMSInitialize() {
  var api = getAPIHandle();
  return api != null && api.LMSInitialize('').toString() == 'true';
}

function doLMSGetValue(name) {
  var api = getAPIHandle();
  if (api == null) {
    return '';
  }
  var value = api.LMSGetValue(name).toString();
  // The error code belongs to the latest call, so it is asked for right after the read. A failed
  // read and an empty value both come back as ''.
  if (api.LMSGetLastError().toString() != '0') {
    return '';
  }
  return value;
}

function doLMSSetValue(name, value) {
  var api = getAPIHandle();
  return api != null && api.LMSSetValue(name, value).toString() == 'true';
}

function doLMSFinish() {
  var api = getAPIHandle();
  if (api != null) {
    // Commits first, because nothing can be stored once the session is finished.
    api.LMSCommit('');
    api.LMSFinish('');
  }
}
