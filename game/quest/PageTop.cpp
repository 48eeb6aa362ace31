/*
 * Builds the page on which the player prepares for a quest: enemies, possible drops, parties to
 * leaf through, battle items and the ways to go on. Open creates the page and then stores the
 * quest, from which OnStart draws it. _deckId is the party in view; scrolling leads to ShowDeck,
 * which changes it, makes missing pages and icons and refreshes the figures. Starting checks
 * stamina, party and, for a normal quest, storage before the guests are shown. A non-null dungeon
 * pointer marks a dungeon quest throughout.
 */
#include "game/quest/PageTop.h"

#include <algorithm>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/assets/Layout.h"
#include "engine/base/Random.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/objects/Need.h"
#include "engine/render/Sprite.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/Constants.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/Collections.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/quest/CharaStorageCheck.h"
#include "game/quest/DialogSkipQuest.h"
#include "game/quest/PageBg.h"
#include "game/quest/PageCustomController.h"
#include "game/quest/PageSelectGuest.h"
#include "game/quest/QuestMode.h"
#include "game/quest/StaminaCheck.h"

namespace game {
namespace {

using engine::LoadSprite;

constexpr int DropItemDisplayNumMax = 5;
// Also serves as the limit for ordinary enemies, who take places 0 and 1.
constexpr int BossIcon = 2;  // the boss's place, after those of two other enemies

}  // namespace

// --- Opening ---------------------------------------------------------------------------------------------

PageTop* PageTop::Make() {
    PageCustomController* pages = PageCustomController::Of();
    return pages ? Create<PageTop>("Quest/PageTop", pages->NodeForQuest()) : nullptr;
}

PageTop* PageTop::Open(int32_t areaId, int32_t questId) {
    PageTop* page = Make();
    if (!page) return nullptr;
    page->_areaId = areaId;
    page->_questId = questId;
    return page;
}

PageTop* PageTop::Open(const DungeonQuestMst& quest) {
    // The page knows a dungeon quest by its area and stage. The record's own Id is taken from the
    // pointer when the battle starts.
    PageTop* page = Open(quest.AreaId, quest.StageId);
    if (!page) return nullptr;
    page->dungeon = &quest;
    constexpr float RoomForRewards = 44;  // moves the middle part down, below the dungeon's rewards
    page->_middle->place.SetY(-RoomForRewards);
    // OnAwake has hidden this node. It stays hidden for a quest that is being played again, and
    // for normal quests, which don't come through here.
    page->confirmNode->SetActive(quest.GetState() != DungeonQuestMst::State::Rechallengable);
    const DungeonAreaMst* area = quest.AreaMst();
    page->confirmRewardTitle->SetTextId(area && area->Rechallengable() ? "QuestPpreparation_text_58"
                                                                       : "QuestPpreparation_text_56");
    return page;
}

void PageTop::OnAwake() {
    IsUseTransition = false;
    const auto bind = [this](engine::Button& button, void (PageTop::*action)()) {
        // The action is captured by value, since the parameter is gone by the time of the tap.
        BindDelayedTap(button, [this, action] { (this->*action)(); });
    };
    bind(*_btnNext, &PageTop::StartQuest);
    bind(*_btnAutoWin, &PageTop::OpenSkip);
    BindTap(*scoreBase, [this] { ShowScoreBalloon(); });
    BindDelayedTap(*_btnEditHero, [this] { EditDeck(chara::EditMode::None, 0); });
    // The arrows only scroll. _deckId changes when the scroll event reaches ShowDeck, and it is
    // read at the tap, so the step starts from the party then in view.
    BindDelayedTap(*_btnDeckLeft, [this] { ScrollToDeck(Previous(_deckId)); });
    BindDelayedTap(*_btnDeckRight, [this] { ScrollToDeck(Next(_deckId)); });
    // These parts stay hidden until they have contents: OnStart decides on the skip button and
    // reveals the middle and the footer after 0.3 seconds.
    confirmNode->SetActive(false);
    _middle->SetActive(false);
    _footer->SetActive(false);
    _btnAutoWin->GetObject().SetActive(false);
}

void PageTop::OnStart() {
    ShowQuest();
    ShowDrops();
    const DungeonAreaMst* area = SpecialArea();
    const bool hasScore = area && area->Rechallengable();
    scoreBase->GetObject().SetActive(hasScore);
    // Without the score beside it, the power panel moves to x 0.
    if (!hasScore) powerBase->place.SetX(0);
    // A node with another kind of background, or with none, fails the cast and is left alone.
    if (auto* ground = dynamic_cast<PageBg*>(_pageController->GetBgView(GetParentNode())))
        ground->SetData(_areaId, _questId, dungeon);

    const auto deck = PlayerManager::Player()->CharaAttr->GetDeckByType(Msg::DeckUseType_ForQuest);
    // If no party is set for quests, the first one is shown.
    _deckId = deck ? deck->Id : 1;
    _deckScroller->HPageNum = MaxDeckNum();
    _deckScroller->VPageNum = 1;
    // The scroller counts pages from 0 and parties count from 1, so page 2 is party 3.
    _deckScroller->OnScrollEvent.Add(*this, [this] { ShowDeck(_deckScroller->HIndex + 1); });
    // The pages have to exist before the scroller is refreshed and moved to one of them.
    MakeDeckPages();
    _deckScroller->Refresh();
    _deckScroller->ScrollTo(_deckId - 1, 0, false);
    // Called directly, so that the first display doesn't depend on a scroll event.
    ShowDeck(_deckId);
    for (int i = 0; i < _questIconList.Count(); ++i) {
        chara::ItemSetBtnView* item = _questIconList[i];
        // SlotNo is read at the tap, because RefreshItems sets it together with the item.
        item->BtnIcon()->SetBtnEvent(
            [this, item](engine::Button&) { EditDeck(chara::EditMode::Item, item->SlotNo); },
            UiSound::Play_ui_select_a);
    }
    ShowEnemies();
    // Sets _skipTicketNum, which the button's state below depends on.
    CountSkipTickets();
    const int32_t stamina = PlayerManager::Player()->BaseAttr->GetStamina().CurrentStamina;
    const NormalQuestMst* quest = Quest();
    _btnAutoWin->GetObject().SetActive(!IsDungeon());
    _btnAutoWin->SetInteractable(quest && stamina >= quest->Stamina && _skipTicketNum > 0);
    After(0.3f, [this] {
        _middle->SetActive(true);
        _footer->SetActive(true);
    });
    _midashi->SetSprite(LoadSprite(QuestMode::IsHard(_areaId) ? _midashiHard.Get() : _midashiNormal.Get()));
}

// --- The quest -------------------------------------------------------------------------------------------

const NormalQuestMst* PageTop::Quest() const {
    return dungeon ? dungeon : QuestMstDataManager::Instance()->GetNormalQuestMst(_areaId, _questId);
}

// Null for a normal quest, and also for a dungeon quest without an area record. Callers therefore
// test the result and not `dungeon`.
const DungeonAreaMst* PageTop::SpecialArea() const { return dungeon ? dungeon->AreaMst() : nullptr; }

const std::vector<SpecialCharacter>* PageTop::SpecialCharas() const {
    const DungeonAreaMst* area = SpecialArea();
    // Points into the area's record rather than copying it. Null goes on to the power calculation
    // as "no special characters".
    return area ? &area->specialCharacters : nullptr;
}

void PageTop::ShowQuest() {
    if (const NormalQuestMst* quest = Quest()) {
        _enemySidePower->SetText(std::to_string(quest->Power));
        _waveCount->SetText(std::to_string(quest->Wave));
        _staminaEnterBtn->SetText(std::to_string(quest->Stamina));
    }
    if (!dungeon) return;
    // Entries with a Type of 0 or less are empty places and get no icon.
    for (const PackObj& item : dungeon->items)
        if (item.Type > 0) ConfirmIconView::Create(item, confirmReward.Get());
}

// Shows each kind of monster once, with at most one boss and two others, in the order of the
// source list. For A, B, boss C, A, D the places become A, B, C: the second A is a repeat, and D
// finds both ordinary places taken.
void PageTop::ShowEnemies() {
    for (const auto& icon : _enemyIconList) icon->GetObject().SetActive(false);
    std::set<int32_t> shown;
    int others = 0;
    bool hasBoss = false;
    const auto show = [&](const auto& monsters) {
        for (const auto* monster : monsters) {
            // insert reports whether the id was new, which filters out repeats in the same step.
            if (!monster || !shown.insert(monster->MonsterId).second) continue;
            // std::exchange notes the boss while testing for an earlier one. A second boss fails
            // here and is also refused by the next branch, so it gets no place.
            if (monster->IsBoss && !std::exchange(hasBoss, true)) {
                ShowEnemy(BossIcon, monster->MonsterId, monster->Attribute);
            } else if (!monster->IsBoss && others < BossIcon) {
                ShowEnemy(others++, monster->MonsterId, monster->Attribute);
            }
        }
    };
    // The two sources may hand over different containers, which is why `show` takes its list as a
    // generic argument.
    if (dungeon) return show(dungeon->GetAllMosters());
    show(QuestMstDataManager::Instance()->GetAllMostersInQuest(_areaId, _questId));
}

void PageTop::ShowEnemy(int index, int32_t monsterId, int32_t attribute) {
    engine::Image* frame = _enemyIconList[index];
    if (!frame) return;
    frame->GetObject().SetActive(true);
    Need<engine::Image>(frame->GetObject(), "Mask/Icon")
        .SetSprite(AssetManager::Instance()->LoadMonsterIcon(monsterId));
    Need<engine::Image>(frame->GetObject(), "Attribute/Icon")
        .SetSprite(CharaUtility::GetAttributeIcon(attribute, true));
    const auto color = Constants::ATTR_COLORS.find(static_cast<ZibuAttribute>(attribute));
    // An attribute without a colour of its own leaves the frame as it is.
    if (color != Constants::ATTR_COLORS.end()) frame->SetColor(color->second);
}

// A random choice of what the quest may drop, the rarest first.
void PageTop::ShowDrops() {
    std::vector<int32_t> ids = dungeon ? DungeonMstDataManager::GetQuestDropMaterialList(*dungeon)
                                       : QuestMstDataManager::Instance()->GetQuestDropMaterialList(_questId);
    // Shuffling comes before the cut to make the choice random; sorting first would keep only the
    // rarest five. The stable sort afterwards leaves materials of equal rarity in their shuffled
    // order.
    ListExtension::Shuffle(ids);
    if (ids.size() > DropItemDisplayNumMax) ids.resize(DropItemDisplayNumMax);
    std::ranges::stable_sort(ids, std::greater(), [](int32_t id) {
        const MaterialMstData* material = ItemMstDataManager::Instance()->GetMaterialMstById(id);
        // A material that the tables lack is sorted as rarity 0.
        return material ? material->Rarity : 0;
    });
    for (const int32_t id : ids)
        RewardIconView::Create(Msg::PackObjType_Material, id, _rewardNode.Get(),
                               RewardIconView::Frame::White);
}

// --- The parties -----------------------------------------------------------------------------------------

int32_t PageTop::MaxDeckNum() {
    const auto decks = PlayerManager::Player()->CharaAttr->GetDeckExList();
    // At least 1, so that Next and Previous never divide by zero, and one page exists even without
    // a party.
    return std::max(static_cast<int32_t>(std::ranges::distance(decks)), 1);
}
// Wraps round at the end: of five parties, 2 leads to 3 and 5 to 1.
int32_t PageTop::Next(int32_t deckId) const { return deckId % MaxDeckNum() + 1; }
int32_t PageTop::Previous(int32_t deckId) const {
    const int32_t count = MaxDeckNum();
    // Adding the count keeps the dividend from going negative. Of five parties, 1 gives (5 + 1 -
    // 2) % 5 + 1 = 5, and 3 gives 2; a single party leads to itself.
    return (count + deckId - 2) % count + 1;
}

// Collects the table ids of the characters in the party in view. Empty slots are skipped, so a
// position in the result is not a slot number, and a missing party gives an empty list.
std::vector<int32_t> PageTop::Heroes() const {
    std::vector<int32_t> heroes;
    CharaComponent& owned = *PlayerManager::Player()->CharaAttr;
    const auto deck = owned.GetDeckById(_deckId);
    for (int32_t slot = 1; deck && slot <= CharaDefine::MAX_CHARA_IN_DECK; ++slot)
        if (const auto chara = owned.GetCharaDataById(deck->CharaId(slot)))
            heroes.push_back(chara->CharaMstId);
    return heroes;
}

void PageTop::ScrollToDeck(int32_t deckId) { _deckScroller->ScrollTo(deckId - 1, 0); }

void PageTop::ShowDeck(int32_t deckId) {
    // Has to be set first: MakeDeckPages works around this party, and the score and the items are
    // read from it.
    _deckId = deckId;
    MakeDeckPages();
    RefreshDeckInfo(deckId);
}

// Makes what is missing and leaves the rest, so it may be called often. Pages are made for every
// party at once, but their icons only for the party in view and its two neighbours, which are the
// next that a scroll can bring in.
void PageTop::MakeDeckPages() {
    const int32_t count = MaxDeckNum();
    if (static_cast<int32_t>(_deckNodeList.size()) < count) {
        // The template is hidden, and only its clones serve as pages.
        _deckNode->SetActive(false);
        while (static_cast<int32_t>(_deckNodeList.size()) < count) {
            engine::Object* page = engine::Layout::Clone(*_deckNode, _deckNode->Parent());
            page->SetActive(true);
            _deckNodeList.emplace_back(page);
        }
        _deckScroller->HPageNum = count;
        _deckScroller->Refresh();
        _deckScroller->ForceResetPosition = true;
    }
    // Child 0 is the pattern for the others, so the layout has to supply at least one. Marks
    // beyond the number of parties are hidden below, not removed.
    while (_deckIndexNode1->ChildCount() < count)
        engine::Layout::Clone(_deckIndexNode1->Child(0), _deckIndexNode1.Get())->SetActive(true);
    for (int i = 0; i < _deckIndexNode1->ChildCount(); ++i) _deckIndexNode1->Child(i).SetActive(i < count);

    const size_t made = _createdDeckIdList.size();
    // With one or two parties the same id turns up more than once here, and MakeDeckIcons ignores
    // the repeats.
    for (const int32_t deckId : {_deckId, Previous(_deckId), Next(_deckId)}) MakeDeckIcons(deckId);
    // If no party was added, the costly layout pass and the reset of the position are left out.
    if (_createdDeckIdList.size() == made) return;
    _deckScroller->ForceResetPosition = true;
    engine::RebuildNow(*_deckNode->Parent());
}

void PageTop::MakeDeckIcons(int32_t deckId) {
    // insert fails for a party already handled, which keeps its icons from being made twice.
    if (!_createdDeckIdList.insert(deckId).second) return;
    // Party 1 lies on page 0. MakeDeckPages has to have made the page before this call.
    engine::Object& page = *_deckNodeList[static_cast<size_t>(deckId - 1)];
    for (int32_t slot = 1; slot <= CharaDefine::MAX_CHARA_IN_DECK; ++slot) {
        DeckIconView* icon = DeckIconView::Create(deckId, slot, &page, dungeon);
        if (!icon) return;
        icon->BtnCharaIcon()->SetBtnEvent(
            [this, slot](engine::Button&) { EditDeck(chara::EditMode::Chara, slot); },
            UiSound::Play_ui_select_a);
        _deckIconList.emplace_back(icon);
    }
    engine::RebuildNow(page);
}

void PageTop::RefreshDeckInfo(int32_t deckId) {
    _deckName->SetText(Localize("QuestPpreparation_text_06", deckId));
    for (int i = 0; i < _deckIndexNode1->ChildCount(); ++i)
        _deckIndexNode1->Child(i).Get<engine::Image>()->SetSprite(
            LoadSprite(deckId == i + 1 ? _nodeOn.Get() : _nodeOff.Get()));
    RefreshPower(deckId);
    RefreshScore();
    RefreshItems();
}

void PageTop::RefreshPower(int32_t deckId) {
    _deckPower->SetText(std::to_string(CharaUtility::CalcDeckSumPower(deckId, SpecialCharas())));
}

void PageTop::RefreshItems() {
    const auto deck = PlayerManager::Player()->CharaAttr->GetDeckById(_deckId);
    // Icons count from 0 and item slots from 1. Without a party the icons keep what they show.
    for (int i = 0; deck && i < _questIconList.Count(); ++i)
        _questIconList[i]->SetData(deck->GetItemDataId(i + 1), i + 1);
}

void PageTop::OnGameEvent(GameEventType type, int64_t param, const GameEventObject&) {
    if (type == GameEventType::PlayerParamsChanged) {
        // New parties need new pages. An empty list means that OnStart has yet to make the first
        // ones, so nothing is done before that.
        if (static_cast<int32_t>(_deckNodeList.size()) < MaxDeckNum() && !_deckNodeList.empty())
            MakeDeckPages();
        return;
    }
    const bool isDeck = type == GameEventType::DeckEditted || type == GameEventType::BattleItemEdited;
    if (!isDeck && type != GameEventType::CharaEditted) return;
    // For edits of a party or its items, the parameter is the party's id. For an edited character
    // it is not read, and 0 fails the range test below.
    const auto deckId = static_cast<int32_t>(isDeck ? param : 0);
    // If another party was edited than the one in view, the page turns to it.
    if (deckId >= 1 && deckId <= MaxDeckNum() && deckId != _deckId) ShowDeck(deckId);
    _deckScroller->ForceResetPosition = true;
    _deckScroller->HPageNum = MaxDeckNum();
    _deckScroller->Refresh();
    if (isDeck) _deckScroller->ScrollTo(_deckId - 1, 0, false);
    RefreshPower(_deckId);
    // Goes through the icons of each party made so far, as an edit may concern a character outside
    // the party in view.
    for (const auto& icon : _deckIconList)
        if (icon) icon->Refresh();
    for (const auto& page : _deckNodeList)
        if (page) engine::RebuildNow(*page);
    RefreshScore();
    RefreshItems();
}

// --- Points of an event ----------------------------------------------------------------------------------

void PageTop::RefreshScore() {
    const DungeonAreaMst* area = SpecialArea();
    if (!area) return;
    // An area exists only with a dungeon, so the pointer needs no test of its own here.
    const int32_t score = dungeon->ScoreOf(Heroes());
    _deckScore->SetText(std::to_string(score));
    // Only a score above the quest's own is tinted: with a StageScore of 100, a party at 100 stays
    // white and one at 120 is coloured.
    _deckScore->SetColor(score > dungeon->StageScore ? engine::Color::Bytes(0x33, 0xF5, 0xC1)
                                                     : engine::Color::White());
    area->ScoreIcon(Guard([this](const engine::SpriteRef& icon) {
        if (icon) Need<engine::Image>(scoreBase->GetObject(), "Icon").SetSprite(icon);
    }));
}

void PageTop::ShowScoreBalloon() {
    if (!dungeon) return;
    std::string text = Localize("circling_dungeon_Score1", dungeon->StageScore);
    // Compares with the text on display, so RefreshScore has to have run. The second sentence is
    // added only if the party changes the score: with a StageScore of 100 and "120" on display,
    // both appear.
    if (_deckScore->GetText() != std::to_string(dungeon->StageScore))
        text += Localize("circling_dungeon_Score2", _deckScore->GetText());
    DialogHeaderPopup::TellAt(scoreBase->GetObject(), text, true);
}

// --- Finishing a quest without a battle ------------------------------------------------------------------

void PageTop::CountSkipTickets() {
    constexpr int32_t SkipTicket = 4;
    _skipTicketNum = 0;
    const Player& player = *PlayerManager::Player();
    // Tickets count only for a normal quest that was cleared with at least three stars. Otherwise
    // the number stays 0, which also disables the button in OnStart.
    if (dungeon || !player.QuestAttr->IsQuestCleared(_questId) || QuestMode::StarCount(_questId) < 3) return;
    _skipTicketNum = player.ItemAttr->GetItemNum(Msg::GeneralItem, SkipTicket);
}

void PageTop::OpenSkip() {
    const std::vector<int32_t> charas = Heroes();
    // Picks a member of the party at random for the dialog. An empty party gives 0, as there is
    // nothing to draw from.
    const int32_t hero =
        charas.empty() ? 0 : charas[engine::Random::Range(0, static_cast<int>(charas.size()))];
    DialogManager::Instance()->OpenDialog<DialogSkipQuest>(DialogType::QuestSkip, [&](auto& dialog) {
        // The dialog receives the storage check as a function, so it can run it when it needs to.
        dialog.Set(_skipTicketNum, _questId, _areaId, hero, [](auto callback) {
            CheckCharaStorage(ShopSceneParamer::Display::Recommend, std::move(callback));
        });
    });
}

// --- Deck, guests and start ------------------------------------------------------------------------------

void PageTop::EditDeck(chara::EditMode mode, int32_t slotNo) {
    // Opens in the node for characters, so this page remains in its own node and learns of changes
    // through OnGameEvent.
    auto* page = chara::PageEditDeck::Open(_deckId, PageCustomController::Of()->NodeForChara(), false);
    if (!page) return;
    using Edit = chara::PageEditDeck;
    page->SetData(mode, slotNo,
                  {dungeon ? Edit::MovePoint::Dungion : Edit::MovePoint::Quest, dungeon,
                   /*IsEnableUseRecommendDeckSetting=*/false});
}

void PageTop::StartQuest() {
    const NormalQuestMst* quest = Quest();
    // The first check that fails ends the start. Nothing is sent to the server yet, and
    // PageSelectGuest checks the stamina once more before it does so.
    if (!quest || !StaminaCheck::HasForQuest(quest->Stamina)) return;
    if (!CharaUtility::IsEnableUseDeckForBattle(_deckId)) {
        ShowMessage("QuestPpreparation_text_51", "QuestPpreparation_text_50");
        return;
    }
    // A dungeon quest goes on without the storage check. For a normal one the answer comes through
    // a callback, and the guests open only if it is true.
    if (dungeon) return OpenGuests();
    CheckCharaStorage(ShopSceneParamer::Display::Resource, Guard([this](bool goesOn) {
                          if (goesOn) OpenGuests();
                      }));
}

// Passes on the party in view, which becomes the one that fights.
void PageTop::OpenGuests() { PageSelectGuest::Open(_areaId, _questId, _deckId, dungeon); }

}  // namespace game
