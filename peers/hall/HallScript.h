#pragma once
#include <map>
#include <string>
#include <string_view>

#include "peers/hall/HallLine.h"

// Fixed replies, one a line, sent in their order whenever the request comes:
//
//     XMO_Login XMO_Login_Succeed {"role_id": 7, "new_status": "GAMESTEP_FINISH"}
//
// Empty lines and those that begin with "#" are skipped.
class HallScript {
public:
    explicit HallScript(std::string_view text);
    void operator()(HallLine& line, const Ref<XMO_Interface>& request) const;

private:
    std::multimap<std::string, Ref<XMO_Interface>, std::less<>> _replies;
};
