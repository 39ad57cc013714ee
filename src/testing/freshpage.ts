/** All tests share one page, as they share one process: none may see where another left it. */
afterEach(() => {
  history.replaceState(null, '', '/');
  localStorage.clear();
  sessionStorage.clear();
});
