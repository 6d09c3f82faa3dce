/*
 * Shows a single mail with its text and gifts, and lets the player collect the gifts. onBuilt sets
 * the title and hides the gift controls if there are none, then takes one of two paths: a mail
 * with `text_xml` downloads its whole body as a layout, any other mail is put together by
 * setDefault. That method stacks text, gifts, thanks and sender from top to bottom, using the
 * heights that setText and setBonus return. Attachment translates a gift into the wording used
 * either in a small slot or in a list line.
 */
#include "screens/chat/MailShowUI.h"

#include "data/LookInfo.h"
#include "data/rows/LookRows.h"
#include "engine/resource/ByteArrayLoader.h"
#include "game/chat/MailManager.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/goods/GoodKind.h"
#include "game/player/Labels.h"
#include "game/player/Rewards.h"
#include "net/ServerLog.h"
#include "net/messages/MailMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "screens/kit/Reward.h"
#include "shell/QXUtility.h"
#include "ui/core/UIViewFactory.h"

namespace {

using enum REWARD_TYPE;

constexpr uint32_t JsonPattern = 1024;
constexpr double BodyWidth = 810, HeightWithoutGifts = 434;

struct Attachment {
    explicit Attachment(const XMO_MailReward& gift)
        : reward(gift.reward_id, gift.reward_sub_type, gift.reward_number, Good::MINUTES) {
        // The bonus of a pattern or decal is only known if the tank in use can wear it.
        if (reward.type == PATTERN || reward.type == DECAL) {
            const auto look = rewards().getPatternDecalInfoByTypeAndID(
                num(Rewards::rewardTypeToGarageType(gift.reward_id)), reward.model);
            if (look) bonus = Labels::getPatternDecalStrByInfo(*look);
            // An amount of 0 is replaced by the look's own lifetime: with a `usefullLife` of 7,
            // the amount becomes 7.
            if (look && !reward.amount) reward.amount = look->usefullLife;
        } else if (reward.type == COMPOSED_PATTERN) {
            if (const auto look = ComposedPatternManager::getComposedPatternInfoById(reward.model))
                bonus = Labels::getComposedPatternStrByInfo(*look);
        }
    }

    // The slots and the text list leave out different rewards, so a gift may appear in one form
    // and be skipped in the other.
    bool hasSlot() const {
        static constexpr REWARD_TYPE LeftOut[] = {ACTIVE_POINT, PERSON_CUP, LEGION_CUP, DIAMOND_CUP};
        return isShownAsGift(reward.type, LeftOut);
    }

    // Returns an empty text if the list leaves out this reward.
    std::string listLine() const {
        static constexpr REWARD_TYPE LeftOut[] = {
            VOUCHER,        ACTIVE_POINT,     MILITARY_GLORY, ACTIVE_MILITARY_GLORY,
            LAND_WAR_POINT, COMPOSED_PATTERN, TANK_ELEMENT,   TANK_PIECE,
            MARKET_BOX};
        if (!isShownAsGift(reward.type, LeftOut)) return {};
        const std::string number = LTNumber(reward.amount);
        const auto sale = [](const std::string& type, const std::string& amount) {
            return replaceFirst(LTString("SALE_PACKAGE_MESSAGE_TYPE_" + type), "#{number}", amount);
        };
        switch (reward.type) {
            case DIAMOND:
            case FUND:
            case SCORE:
            case FUEL:
            case EXP:
            case PERSON_CUP:
            case LEGION_CUP:
                // The text key ends in the reward type's numeric value, so renumbering these types
                // would pick other texts.
                return sale(std::to_string(num(reward.type)), number);
            case DIAMOND_CUP:
                return LTString("DIAMOND_CUP") + " " + number;
            case VIP_EXP:
                return number + " " + LTString("STORE_ELITE_EXP");
            case VIP_TIME:
                return sale("14_NEW", reward.amountText());
            case TECH_PART:
                return LTString("SKILL_NAME_" + std::to_string(reward.model)) + " x" + number;
            case GLOBAL_CLASH_BOX_TYPE:
                return number + " " + LTString("MAIL_GIFTBOX_RECEIVE_TITLE");
            case TANK_SKIN_PIECE:
                return number + " " + LTString("ITEM_TANK_SKIN_PIECE");
            default:
                // Counted rewards read as the amount and the name. The others use their caption,
                // as slotText does too.
                return reward.isCounted() ? number + " " + reward.name() : reward.caption();
        }
    }

    std::string slotText() const { return reward.isCounted() ? LTNumber(reward.amount) : reward.caption(); }

    // With a bonus, the text moves into brackets behind it in a second colour: the bonus "+5%
    // Armor" and the text "3" give "+5% Armor (3)". "#{life}" is only the placeholder that lets
    // this part have its own style.
    LTPieces worded(const std::string& text, const char* style) const {
        if (bonus.empty()) return LT(text, style, {"COLOR_LIGHTKHAKI", "FONT_MIX"});
        return LT(bonus + "#{life}", style, "COLOR_LIGHTKHAKI",
                  {{"life", {" (" + text + ")", style, LTOptions{"COLOR_LIGHTBLUE"}}}});
    }

    Good reward;
    std::string bonus;  // such as "+5% Armor"
};

}  // namespace

const ScreenLayout MailShowUI::Layout{LayoutName{"mail_show"},
                                      {{"mail_list", &MailShowUI::_scrollbar},
                                       {"onCloseButtonClicked", &MailShowUI::closeUI},
                                       {"onGetButtonClicked", &MailShowUI::onGetButtonClicked}}};

MailShowUI::MailShowUI(Ref<MailInfo> mail) : _mail(std::move(mail)) { Layout.load(*this); }

void MailShowUI::onBuilt() {
    const auto& mail = *_mail->xmo;
    showFitted(*find<UIText>("mail_theme"), LTString(mail.text_title));
    for (const char* name : {"get_button", "bottom"}) find(name)->setVisible(!mail.reward_list.empty());
    if (mail.reward_list.empty()) setPanelHeight(HeightWithoutGifts);
    // Without a remote layout the mail can be filled in at once. Otherwise the list is emptied and
    // the download indicator shows until onloadXMLCompleted hides it.
    if (mail.text_xml.empty()) return setDefault();
    _scrollbar->clearList();
    find("download")->setVisible(true);
    ByteArrayLoader::loadXML(QXUtility::getUrlForLanguageSince1_8_0(mail.text_xml),
                             {this, &MailShowUI::onloadXMLCompleted});
}

void MailShowUI::setDefault() {
    // `y` is the running position in layout units. With a text height of 200 and a bonus height of
    // 136, the bonus starts at 240, the thanks at 376 and the sender at 416, and the content is
    // 456 high.
    double y = 40 + setText();
    find("bonus")->setY(getAdaptY(y));
    if (!_mail->xmo->reward_list.empty()) y += setBonus();
    find("mail_thanks")->setY(getAdaptY(y));
    find("mail_sender")->setY(getAdaptY(y + 40));
    _scrollbar->content()->setHeight(getAdaptY(y + 80));
    _scrollbar->initListRect();
}

double MailShowUI::setText() {
    const auto& mail = *_mail->xmo;
    const auto body = find<UIText>("mail_text");
    if (mail.pattern != JsonPattern) {
        // Only the game's own texts have placeholders. Any other text is shown verbatim.
        const std::string text = LTString(mail.text_detail);
        // LTString hands back its argument if it has no entry for it, so an unchanged result means
        // that the text is not one of the game's own.
        body->show(text == mail.text_detail ? literal(text) : LTInput(text));
    } else if (const auto text = MailManager::formatDetailJson(mail.text_detail)) {
        body->show(literal(*text));
    } else {
        ServerLog::pushLog("ERROR", "json", mail.text_detail);
    }
    // The minimum height keeps the parts below in place under a short text. It also covers JSON
    // that can't be read, where only a log entry is written.
    return std::max(body->textHeight() + 8,
                    mail.reward_list.empty() ? MAIL_TEXT_NO_BONUS_HEIGHT : MAIL_TEXT_HAS_BONUS_HEIGHT);
}

double MailShowUI::setBonus() {
    const auto& gifts = _mail->xmo->reward_list;
    double height = 132;
    find("bonus")->setVisible(true);
    // With more gifts than slots, a single text lists them all. Otherwise each gift gets a slot
    // with a picture.
    if (gifts.size() > MAIL_BONUS_BOX_NUM) {
        LTPieces list = LT(LTString("MAIL_ATTACHTITLE"), "T18", {"COLOR_LIGHTKHAKI", "ALIGN_LEFT"});
        for (const auto& gift : gifts) {
            const Attachment attachment(*gift);
            const std::string line = attachment.listLine();
            if (!line.empty()) list = joined({list, LT("    ", "T18"), attachment.worded(line, "T18")});
        }
        const auto words = find<UIText>("bonus_name_box");
        words->setText(list);
        find("bonus_box")->setVisible(true);
        height = std::max(height, words->textHeight() + 16);
        words->setY(getAdaptY((height - words->textHeight()) / 2));
    } else {
        for (size_t i = 0; i < gifts.size(); ++i) {
            const Attachment attachment(*gifts[i]);
            const auto slot = find("bonus_" + std::to_string(i));
            // Centres a row of slots spaced 200 apart. Two gifts start at 405 - 200 = 205 and at
            // 405, and three at 105, 305 and 505. The position comes from the gift's index, so a
            // gift without a slot leaves its place empty.
            slot->setX(getAdaptX(BodyWidth / 2 + 200 * (double(i) - double(gifts.size()) / 2)));
            if (!attachment.hasSlot()) continue;
            slot->setVisible(true);
            slot->find<RewardView>("picture_view")->show(attachment.reward);
            const auto name = slot->find<UIText>("bonus_name");
            name->setText(attachment.worded(attachment.slotText(), "T24"));
            // The tallest name sets the height of the row: a name 50 high needs 92 + 50 + 4 = 146,
            // more than the initial 132.
            height = std::max(height, 92 + name->textHeight() + 4);
        }
    }
    // Comes last because the background must fit the final height.
    find<UIImage2D>("bonus_background")->setXmlHeight(height);
    return height + 4;
}

// If the layout cannot be loaded or is damaged, the download indicator stays.
void MailShowUI::onloadXMLCompleted(Loader& loader) {
    // The body is built apart from the list and added only after it has loaded completely, so a
    // damaged layout never appears in part.
    const auto body = make<UIViewContainer2D>();
    body->setName("remote");
    try {
        UIViewFactory::instance()->loadFromXml(
            *body, ByteArrayLoader::getXML(dynamic_cast<ByteArrayLoader&>(loader).byteArray()));
    } catch (const Error& error) {
        return ServerLog::pushLog("ERROR", "xml", _mail->xmo->text_xml, error.what());
    }
    find("download")->setVisible(false);
    _scrollbar->addList(body);
}

void MailShowUI::onGetButtonClicked() {
    // Asks for the gifts by the mail's ID and closes the view without waiting for the reply.
    MailManager::getMailReward(_mail->xmo->guid);
    closeUI();
}
