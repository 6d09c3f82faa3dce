#include "net/messages/LoginMessages.h"
#include "net/messages/NoticeMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Hall.h"

namespace hall {
namespace {

// Sends the notes on the last versions, which the settings show. The newest version is the client's own.
void tellNotes(Role& role, const std::string& clientVersion) {
    XMO_Update_Info notes;
    for (const auto& [version, text] :
         {std::pair<std::string, const char*>{clientVersion, "NEWS_NOTES_LAND_WAR"},
          {"2.6.0", "NEWS_NOTES_TECHNOLOGY"},
          {"2.3.0", "NEWS_NOTES_LEGIONS"}}) {
        const auto& note = notes.infos.emplace_back(make<XMO_Update_Info_infos_info>());
        note->ver = version;
        note->description = text;
    }
    role.send(notes);
}

const Feature versionNotes(90, [](Hall& hall) {
    const auto version = make<std::string>();  // client version of the last sign-in
    hall.onHeard.add([version](const Ref<XMO_Interface>& request) {
        if (const auto* login = dynamic_cast<const XMO_Login*>(request.get()))
            *version = login->client_version;
    });
    afterSignIn(hall, [version](Role& role) { tellNotes(role, *version); });
});

}  // namespace
}  // namespace hall
