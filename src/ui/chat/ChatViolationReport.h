// What the player can do about somebody in the chat: report him to the server, or stop hearing him.
#pragma once

struct Chat;

// About the one who has said that line, or about whom the player names.
void showReportPopup(const Chat* line);
