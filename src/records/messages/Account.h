// Messages for coupons, the player's name, the mailbox, purchases with Vorn Cash or Vorn Points, and the gold
// rush, which is a buff for all players.
#pragma once

#include "records/AccountProperties.h"
#include "records/RewardData.h"
#include "records/messages/PacketResult.h"

RECORD(InstantCouponUseReqPacket, (Text, Code));
RECORD(InstantCouponUseSuccessResPacket, (Ref<RewardData>, Reward));
FAILURE(InstantCouponUseFailResPacket);

// The server removes spaces from the new name. Its answer contains the name that it has saved.
RECORD(ChangeNickNameReqPacket, (Text, NewName));
RECORD(ChangeNickNameSuccessResPacket, (Text, UserName));
FAILURE(ChangeNickNameFailResPacket);

// With InsertMailReq, a client puts a mail into its player's mailbox. The answer contains the mail with the
// InstanceId that the server has given it.
RECORD(InsertMailReq, (Ref<MailProperty>, MailProp));
RECORD(InsertMailSuccessRes, (Ref<MailProperty>, MailProp));
FAILURE(InsertMailFailRes);
RECORD(ReceiveMailItemReq, (List<Ref<MailProperty>>, MailPropList));
RECORD(ReceiveMailItemSuccessRes, (List<Ref<MailProperty>>, MailPropList));
FAILURE(ReceiveMailItemFailRes);
RECORD(DeleteMailNotifyPacket, (Ref<MailProperty>, MailProp));

// A purchase has two steps: the server issues a ticket for the product, then it confirms the ticket.
RECORD(GetDeveloperPayloadReqPacket, (IapPurchaseType, PurchaseType), (Text, ProductId));
RECORD(GetDeveloperPayloadSuccessResPacket, (IapPurchaseType, PurchaseType), (Secret, PurchaseToken));
FAILURE(GetDeveloperPayloadFailResPacket);
RECORD(VerifyGoogleReceiptReqPacket, (Text, ProductId), (Secret, PurchaseToken), (Secret, TestPurchaseToken),
       (Text, OrderId), (Text, DeveloperPayload), (int32, ResultCode));
RECORD(VerifyGoogleReceiptSuccessResPacket, (IapPurchaseType, PurchaseType), (Text, ProductId));
FAILURE(VerifyGoogleReceiptFailResPacket);

// Sent to all players when a gold rush starts. If PremiumBuffId is below 1, it is a gift, and no player has
// bought it. A player whose connection was broken gets only the time at which it ends.
RECORD(PremiumBuffNotifyPacket, (int32, PremiumBuffId), (Text, UserName), (DateTime, PremiumBuffExpiredTime));
