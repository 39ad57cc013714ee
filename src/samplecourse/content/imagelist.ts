/** Pictures of the course, relative to `Media/eng/images/`. */
var imgList: string[] = [];
