#pragma once
#include <optional>
#include <string>

struct XMO_Login;
struct XMO_Login_Succeed;

// The accounts of store firms, and the payment server beside the hall.
namespace hall {

class Hall;
class Role;

// Returns the address of the role for a sign-in. The first store account on a device takes over the device's
// role; every further account has a role of its own.
std::string addressOf(Hall& hall, const XMO_Login& request);
void admitStoreAccount(Role& role, const XMO_Login& request, XMO_Login_Succeed& reply);

// "/receipt" checks an iOS receipt. "/paid" is called like a firm's server would do, to report that the
// account "EDITION:OPEN_ID" has paid.
std::optional<std::string> servePayments(Hall& hall, const std::string& path, const std::string& body);
void announcePayments(Hall& hall, const std::string& address);  // adds the address to the server's settings
void creditNewestOrder(Role& role);

}  // namespace hall
