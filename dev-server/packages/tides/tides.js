/**
 * Runs a short course on tides, one HTML string for each page, and stores place, score, status and
 * time through the functions of apiwrapper.js. startCourse comes first: it opens the session and
 * restores the index in current before show draws that page. The buttons inside the last page call
 * answer, and endCourse writes what is left and closes the session.
 */
var pages = [
  '<p>Twice a day the water rises and falls. The table tells when it turns and how high it stands above the chart.</p><table><tr><th>Time</th><th>Height</th></tr><tr><td>03:12</td><td>0.6 m</td></tr><tr><td>09:24</td><td>3.4 m</td></tr><tr><td>15:40</td><td>0.8 m</td></tr><tr><td>21:51</td><td>3.2 m</td></tr></table>',
  '<p>The depth you have is the depth on the chart <b>plus</b> the height in the table. Berth 2 shows 2.5 m on the chart.</p><p>At 09:24 that makes 2.5 + 3.4 = 5.9 m.</p>',
  '<p>Between low and high water the rule of twelfths helps: the water rises by 1, 2, 3, 3, 2 and 1 twelfths in the six hours.</p>',
  '<p>The ferry needs 4 m. Can it berth at 15:40?</p><p><input type="button" value="Yes" onclick="answer(false);" /> <input type="button" value="No" onclick="answer(true);" /></p><p id="said"></p>'
];
var current = 0;
var ended = false;
var startDate = new Date();

function startCourse() {
  // Without a player the course still runs from its first page.
  if (!doLMSInitialize()) {
    document.getElementById('welcome').innerHTML = 'No learning system was found. Your result will not be saved.';
  } else {
    var name = doLMSGetValue('cmi.core.student_name');
    var place = doLMSGetValue('cmi.core.lesson_location');
    var status = doLMSGetValue('cmi.core.lesson_status');
    // The name goes in as a text node, so markup in it is shown and not run.
    document.getElementById('welcome').appendChild(document.createTextNode('Welcome' + (place != '' ? ' back' : '') + ', ' + name + '.'));
    if (place != '') {
      current = parseInt(place, 10);
    }
    // Only an untouched status changes, so a learner who has passed keeps that on a return visit.
    if (status == 'not attempted' || status == '') {
      doLMSSetValue('cmi.core.lesson_status', 'incomplete');
    }
  }
  show();
}

function show() {
  document.getElementById('content').innerHTML = pages[current];
  document.getElementById('pos').innerHTML = current + 1 + ' / ' + pages.length;
  // go() adds its step without checking the range. These two buttons hold it: back is off at index
  // 0, next at index 3.
  document.getElementById('btnPrev').disabled = current == 0;
  document.getElementById('btnNext').disabled = current == pages.length - 1;
}

function go(step) {
  current = current + step;
  show();
}

function answer(right) {
  var said = document.getElementById('said');
  said.className = right ? 'ok' : 'no';
  said.innerHTML = right ? 'Right: 2.5 + 0.8 is only 3.3 m.' : 'Look again: what does the table say for 15:40?';
  // Each answer overwrites the last score, so "Yes" and then "No" goes from 40 to 100.
  doLMSSetValue('cmi.core.score.raw', right ? 100 : 40);
  if (right) {
    doLMSSetValue('cmi.core.lesson_status', 'passed');
  }
}

// Everything is saved when the window goes away.
function endCourse() {
  if (ended) {
    return;
  }
  ended = true;
  var seconds = Math.round((new Date().getTime() - startDate.getTime()) / 1000);
  var hours = Math.floor(seconds / 3600);
  var minutes = Math.floor((seconds % 3600) / 60);
  // Hours and minutes are taken before seconds is cut down to its remainder: 3725 becomes 1, 2 and
  // 5, sent as 0001:02:05.00.
  seconds = seconds % 60;
  doLMSSetValue('cmi.core.lesson_location', current);
  // Compared as text on purpose of the first page: an empty answer loosely equals the number 0,
  // but not "0", so a lost first place is noticed.
  if (doLMSGetValue('cmi.core.lesson_location') != '' + current) {
    alert('Your place could not be saved.');
  }
  doLMSSetValue('cmi.core.session_time', '000' + hours + ':' + (minutes < 10 ? '0' : '') + minutes + ':' + (seconds < 10 ? '0' : '') + seconds + '.00');
  // Tells the player that the learner means to come back, and must be set before the session is
  // finished.
  doLMSSetValue('cmi.core.exit', 'suspend');
  doLMSFinish();
}
