// Mails that the server writes itself.
#pragma once

#include "records/RewardData.h"
#include "server/World.h"

// Puts a mail with a number of its own into somebody's mailbox.
Ref<MailProperty> putMail(World& world, Account& account, const MailProperty& letter);
// The same, and the player sees it come if he is there.
void sendMail(World& world, Account& account, const MailProperty& letter);
// A prize that waits for a month.
void mailReward(World& world, Account& account, const std::string& title, const RewardData& reward,
                const std::string& content = "");
// What an answer brings, so that it waits for the player when the answer is lost. His game takes it out of
// the letter as soon as it gets the answer.
void mailAnswer(World& world, Account& player, PROTOCOL question, std::string_view title,
                const RewardData& reward);
