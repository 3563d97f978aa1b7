// Coupons, the player's name, the mailbox, purchases with in-game currencies, and the premium buff of all.
#pragma once

#include "records/AccountProperties.h"
#include "records/RewardData.h"
#include "records/messages/PacketResult.h"

RECORD(InstantCouponUseReqPacket, (Text, Code));
RECORD(InstantCouponUseSuccessResPacket, (Ref<RewardData>, Reward));
FAILURE(InstantCouponUseFailResPacket);

// The reply holds the name as the server stored it.
RECORD(ChangeNickNameReqPacket, (Text, NewName));
RECORD(ChangeNickNameSuccessResPacket, (Text, UserName));
FAILURE(ChangeNickNameFailResPacket);

// The server gives a new mail its InstanceId.
RECORD(InsertMailReq, (Ref<MailProperty>, MailProp));
RECORD(InsertMailSuccessRes, (Ref<MailProperty>, MailProp));
FAILURE(InsertMailFailRes);
RECORD(ReceiveMailItemReq, (List<Ref<MailProperty>>, MailPropList));
RECORD(ReceiveMailItemSuccessRes, (List<Ref<MailProperty>>, MailPropList));
FAILURE(ReceiveMailItemFailRes);
RECORD(DeleteMailNotifyPacket, (Ref<MailProperty>, MailProp));

// A purchase takes two steps: the server issues a ticket for the product, then confirms the ticket.
RECORD(GetDeveloperPayloadReqPacket, (IapPurchaseType, PurchaseType), (Text, ProductId));
RECORD(GetDeveloperPayloadSuccessResPacket, (IapPurchaseType, PurchaseType), (Secret, PurchaseToken));
FAILURE(GetDeveloperPayloadFailResPacket);
RECORD(VerifyGoogleReceiptReqPacket, (Text, ProductId), (Secret, PurchaseToken), (Secret, TestPurchaseToken),
       (Text, OrderId), (Text, DeveloperPayload), (int32, ResultCode));
RECORD(VerifyGoogleReceiptSuccessResPacket, (IapPurchaseType, PurchaseType), (Text, ProductId));
FAILURE(VerifyGoogleReceiptFailResPacket);

// Somebody bought a buff for the whole server. An id below 1 stands for the row 111.
RECORD(PremiumBuffNotifyPacket, (int32, PremiumBuffId), (Text, UserName), (DateTime, PremiumBuffExpiredTime));
