#pragma once
#include <optional>
#include <string>

struct XMO_Login;
struct XMO_Login_Succeed;

// Some app stores ("store firms") publish their own editions of the game, in which players sign in with an
// account of the store. These functions handle such accounts, and simulate the servers that confirm payments.
namespace hall {

class Hall;
class Role;

// Returns the `mac_address` of the role that signs in. The first store account on a device takes over the
// device's role; every further account has a role of its own.
std::string addressOf(Hall& hall, const XMO_Login& request);
void admitStoreAccount(Role& role, const XMO_Login& request, XMO_Login_Succeed& reply);

// Answers HTTP requests: "/receipt" checks an iOS receipt; "/paid" reports that a store account has paid,
// with "EDITION:OPEN_ID" as the body.
std::optional<std::string> servePayments(Hall& hall, const std::string& path, const std::string& body);
void announcePayments(Hall& hall, const std::string& address);  // adds the address to the server's settings
void creditNewestOrder(Role& role);

}  // namespace hall
