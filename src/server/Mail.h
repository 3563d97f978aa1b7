// Functions for mails that the server writes itself.
#pragma once

#include "records/RewardData.h"
#include "server/World.h"

// Puts a copy of `letter` with a new number into a player's mailbox.
Ref<MailProperty> putMail(World& world, Account& account, const MailProperty& letter);
// Puts the mail into the mailbox, and notifies the player if they are online.
void sendMail(World& world, Account& account, const MailProperty& letter);
// Sends a reward that can be claimed for a month.
void mailReward(World& world, Account& account, const std::string& title, const RewardData& reward,
                const std::string& content = "");
// Sends the reward of the request `question` as a mail, so that the player gets it even if the answer is
// lost. The client opens some of these mails at once, such as those of coupons and ranking rewards.
void mailAnswer(World& world, Account& player, PROTOCOL question, std::string_view title,
                const RewardData& reward);
