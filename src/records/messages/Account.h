// Coupons, the player's name, the mailbox, purchases with currencies of the game, and the gold rush for
// everybody.
#pragma once

#include "records/AccountProperties.h"
#include "records/RewardData.h"
#include "records/messages/PacketResult.h"

RECORD(InstantCouponUseReqPacket, (Text, Code));
RECORD(InstantCouponUseSuccessResPacket, (Ref<RewardData>, Reward));
FAILURE(InstantCouponUseFailResPacket);

// The answer contains the name as the server has saved it.
RECORD(ChangeNickNameReqPacket, (Text, NewName));
RECORD(ChangeNickNameSuccessResPacket, (Text, UserName));
FAILURE(ChangeNickNameFailResPacket);

// The server sets the InstanceId of a new mail.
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

// Sent when somebody has bought a buff for the whole server. An id below 1 means row 111.
RECORD(PremiumBuffNotifyPacket, (int32, PremiumBuffId), (Text, UserName), (DateTime, PremiumBuffExpiredTime));
