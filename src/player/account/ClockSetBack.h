// Corrects times that were saved while the clock was set ahead. Otherwise gifts, taxes, trainings and
// packages would wait until the clock reaches these times again.
#pragma once

// Sets past events with a time in the future to now. Things that are still running, such as trainings, end
// after their normal duration from now on, at the latest.
void correctFutureTimes();
