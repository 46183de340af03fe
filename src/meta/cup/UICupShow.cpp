/*
 * Fills the post card album with the cup's rooms. Each row of the CupShow table is turned into a
 * post card, so the base window can show it, while state and progress come from Model. The base
 * window asks StatusOf, JoinDownload and StartDownload about a card, and Enter decides whether a
 * press explains a lock, hands over to Model or goes straight into the room.
 */
#include "meta/cup/UICupShow.h"

#include "app/buses/EventEnum.h"
#include "engine/ui/Graphic.h"
#include "meta/cup/Model.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/visits/RoomDownloads.h"
#include "save/Save.h"
#include "ui/common/UIInterface.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

namespace ChallengeCup {

Ref<UICupShow> UICupShow::Show(bool isFromDownLoad) {
    auto window = UIManager::Instance().OpenWindow<UICupShow>(PostCardModel::MainUIPath, UIWindowType::PopupTip);
    // Set once OpenWindow has returned, so code that runs during the opening still sees false.
    if (window) window->_isFromDownLoad = isFromDownLoad;
    return window;
}

Row<UICupShow::PostCard> UICupShow::ConvertCupShowToPostCard(const Tables::CupShow& row) {
    Row<PostCard> card{PostCard()};
    card->Id = row.Id;
    // A post card can list several rooms, a cup's card has just one; the other methods rely on it
    // and read RoomId[0].
    card->RoomId = {row.RoomId};
    card->RoomName = row.RoomName;
    card->ActivityDesc = row.RoomDesc;
    card->TabImage = row.TabImage;
    card->RoomImage = row.RoomImage;
    card->RoomParticles = row.RoomParticles;
    card->TitleImage = row.TitleImage;
    card->ShareTitle = row.ShareTitle;
    card->ShareDesc = row.ShareDesc;
    card->ShareImage = row.ShareImage;
    card->UnlockMsg = row.UnlockMsg;
    card->ShareReward = row.ShareReward;
    return card;
}

void UICupShow::AddTabs() {
    FindObj("Root/MainGroup/BGGroup/NormalBase")->SetActive(false);
    FindObj("Root/MainGroup/BGGroup/ChallengeCupBase")->SetActive(true);
    Node& renovation = *FindObj("Root/MainGroup/MIddleGroup/Bottom/DecorationExp");
    renovation.Find("Label")->SetActive(false);
    renovation.Get<Label>("ExpBar/Describe")->Across = Align::Left;
    GetItem<Label>("Root/LeftGroup/Heading")->SetText(Localized("UI_home_cups"));
    int position = 0;
    Row<PostCard> current;
    for (const Row<Tables::CupShow>& row : Model::GetCupShowList()) {
        Row<PostCard> card = ConvertCupShowToPostCard(*row);
        // Cups go by position and not by room id, so the table must list the rooms in the order in
        // which they are finished. With CupNumber at 2, positions 0 and 1 show theirs.
        AddTab(card).Find("Root/ChallengeCup")->SetActive(position++ < Model::GetData().CupNumber);
        // The first card serves as the choice until the current room's card turns up.
        if (!current || row->RoomId == Save::Home().CurrentChallengeCupRoom) current = card;
    }
    if (current) Select(current);
}

UICupShow::CardStatus UICupShow::StatusOf(const PostCard& card) const {
    int roomId = card.RoomId[0];
    PostCardModel::Progress progress = Model::GetRoomDecorationData(roomId);
    Ref<Room> room = Gameplay::RoomManager::Instance().GetRoom(roomId);
    // A complete room shows a full bar even if its saved count is lower, for example 12 of 12 in
    // place of 10 of 12.
    if (room && room->IsComplete()) progress.Owned = progress.Total;
    return {Model::GetRoomState(roomId), progress, Localized("UI_Postcard_Renovation_Progress")};
}

// Passes this window's listeners along with the question, the same pair that StartDownload uses.
bool UICupShow::JoinDownload(const PostCard& card) {
    return RoomResDownloadUtil::I().IsRoomDownloading(card.RoomId[0], ProgressListener(), FinishListener());
}

void UICupShow::StartDownload(const PostCard& card) {
    RoomResDownloadUtil::I().StartDownload(card.RoomId[0], ProgressListener(), FinishListener());
}

static void TellRoomIsLocked() {
    const char* why = Model::IsPastAllMain() ? "&key.UI_common_unlock_hotel" : "Dialogue_Not_Eligible_No_Progress";
    UIInterface::ShowMsgBox({.TitleString = Localized("UI_POPUP_MESSAGE_Title"),
                             .DescString = Localized(why),
                             .OKButtonText = Localized("UI_button_ok"),
                             .HasCloseButton = false});
}

static void ShowHomeOverRoom() {
    UIMainGroupController::RefreshUI();
    CommonEvent::DispatchEvent(EventEnum::OnMainUIShow);
}

// The lock is checked first, for both ways in. From outside of the cup the pressed card doesn't
// become the current room, and Model chooses the way; inside, the current room is saved before the
// visit starts.
void UICupShow::Enter(const Row<PostCard>& card) {
    int roomId = card->RoomId[0];
    if (roomId > Save::Home().CurrentMaxChallengeCupUnlockRoom) return TellRoomIsLocked();
    if (_isFromDownLoad) return Model::Instance().EnterChallengeRoom();
    Save::Home().CurrentChallengeCupRoom = roomId;
    Gameplay::RoomManager::Instance().EnterSpecialRoomFromHomeState(roomId, &ShowHomeOverRoom);
}

}  // namespace ChallengeCup
