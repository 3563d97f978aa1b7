// Lets the player report somebody in the chat to the server, or block them.
#pragma once

struct Chat;

// Opens the report window, about the sender of `line`, or with null about a player whose name the user types.
void showReportPopup(const Chat* line);
