#pragma once
#include <string>

// The addresses of the legal and help pages, for the player's language and edition.
struct LegalPages {
    static std::string eula();
    static std::string terms();
    static std::string getTRUSTeURI();  // the privacy policy
    static std::string imprint();       // for players in Germany
    static std::string help();
};
