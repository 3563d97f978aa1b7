// Times that were saved while the clock was ahead. Gifts, taxes, trainings and packages would wait until the
// clock gets there again.
#pragma once

// Corrects them: what was done later than now was done now, and what runs has its full length from now on.
void forgetTheFuture();
