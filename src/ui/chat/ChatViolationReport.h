// Lets the player report somebody in the chat to the server, or block them.
#pragma once

struct Chat;

// Opens the report window for the sender of `line`. If `line` is null, the player types the name of the
// person to report.
void showReportPopup(const Chat* line);
