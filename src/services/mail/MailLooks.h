#pragma once
#include "services/mail/HotelMailModel.h"

class Image;
class Label;

// What the mailbox and an opened mail show alike.
namespace MailLooks {

void ShowTitle(Label& label, const HotelMailModel::SystemMail& mail);  // on one line, markup as plain text
void ShowReward(Image& icon, Label& number, const ItemData& reward);   // an unknown item has no icon

}  // namespace MailLooks
