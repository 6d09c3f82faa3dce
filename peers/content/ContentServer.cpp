/*
 * Answers HTTP requests on the loopback address from one background thread. accept() starts a
 * serve() coroutine for each connection, which reads the request, asks for a fault, gets the body
 * from find() and writes one answer. find() tries the cached indexes first, then the built-in
 * pages, then the files on disk. The indexes are built before the thread starts and afterwards
 * used just on that thread, so they need no lock.
 */
#include "peers/content/ContentServer.h"

#include <asio/awaitable.hpp>
#include <asio/co_spawn.hpp>
#include <asio/detached.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/read_until.hpp>
#include <asio/steady_timer.hpp>
#include <asio/use_awaitable.hpp>
#include <asio/write.hpp>
#include <fstream>
#include <thread>

#include "peers/content/MapPackages.h"
#include "peers/content/WebPages.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Files.h"

using asio::awaitable;
using asio::use_awaitable;
using asio::ip::tcp;

namespace {

namespace fs = std::filesystem;

// Caches the index of a folder. Reading all files can take longer than a client waits, so the index is built
// in advance, and again only after a change.
class Index {
public:
    using Make = std::function<ContentIndex(const fs::path& folder)>;
    Index(fs::path folder, Make make) : _folder(std::move(folder)), _make(std::move(make)) { now(); }

    // The reference stays valid, but a later call may replace the contents, so callers copy the
    // text they need.
    const ContentIndex& now() {
        // The empty optional differs from every time, so the first call builds even if the folder
        // is missing. The time is taken before the build: a file that changes meanwhile has a
        // later time and causes another build at the next call. If _make throws, the old time
        // stays and the next call tries again.
        if (const auto newest = lastChange(); newest != _lastChange) {
            _index = _make(_folder);
            _lastChange = newest;
        }
        return _index;
    }

private:
    fs::file_time_type lastChange() const {
        if (!fs::exists(_folder)) return {};
        auto newest = fs::last_write_time(_folder);
        for (const auto& entry : fs::recursive_directory_iterator(_folder))
            newest = std::max(newest, entry.last_write_time());
        return newest;
    }

    const fs::path _folder;
    const Make _make;
    std::optional<fs::file_time_type> _lastChange;
    ContentIndex _index;
};

}  // namespace

struct ContentServer::Inside {
    Inside(std::filesystem::path folder, Faults faults, uint16_t port, Renewed renewed)
        : folder(std::move(folder)),
          faults(std::move(faults)),
          renewed(std::move(renewed)),
          acceptor(io, tcp::endpoint(asio::ip::address_v4::loopback(), port)) {
        // Must be queued before the thread starts, because io.run() returns at once when there is
        // no work.
        asio::co_spawn(io, accept(), asio::detached);
        thread = std::thread([this] { io.run(); });
    }
    ~Inside() {
        // Makes run() return even if a stalled connection is still waiting. The join must follow
        // before the members that the coroutines use are destroyed.
        io.stop();
        thread.join();
    }

    std::string address() const {
        // Asks the acceptor for the port, since port 0 is replaced by a free one when it is bound.
        return "http://127.0.0.1:" + std::to_string(acceptor.local_endpoint().port());
    }

    awaitable<void> accept() {
        for (;;) asio::co_spawn(io, serve(co_await acceptor.async_accept(use_awaitable)), asio::detached);
    }

    // The coroutine owns the socket, so the connection closes when it ends, also after an
    // exception, which `detached` drops.
    awaitable<void> serve(tcp::socket peer) {
        std::string request;
        co_await asio::async_read_until(peer, asio::dynamic_buffer(request, 1 << 16), "\r\n\r\n",
                                        use_awaitable);
        // For "GET /a/b?x HTTP/1.1", start is 4 and the path ends before the question mark:
        // "/a/b". The method is not looked at.
        const size_t start = request.find(' ') + 1;
        const std::string path = request.substr(start, request.find_first_of(" ?", start) - start);

        const Fault fault = faults ? faults(path) : Fault::None;
        auto body = fault == Fault::Missing ? std::nullopt : find(path);
        std::string status = body ? "200 OK" : "404 Not Found";
        if (!body) body = "";
        if (fault == Fault::Error) status = "500 Internal Server Error";
        // Happens before the header is built, so Content-Length matches the half: 100 bytes become
        // a complete-looking answer of 50.
        if (fault == Fault::Damaged) body->resize(body->size() / 2);
        std::string answer = "HTTP/1.1 " + status +
                             "\r\nConnection: close\r\nContent-Length: " + std::to_string(body->size()) +
                             "\r\n\r\n" + *body;
        // The header already promises the full length. Of a body of 100 bytes, 51 are removed and
        // 49 sent. The extra byte makes the answer too short even if the body has a single byte.
        if (fault == Fault::Cut || fault == Fault::Stall) answer.resize(answer.size() - body->size() / 2 - 1);
        co_await asio::async_write(peer, asio::buffer(answer), use_awaitable);
        if (fault == Fault::Stall) {
            // Never expires, so the suspended coroutine keeps the socket open until the server
            // shuts down.
            asio::steady_timer forever(io, asio::steady_timer::time_point::max());
            co_await forever.async_wait(use_awaitable);
        }
    }

    std::optional<std::string> find(const std::string& path) {
        const std::string name = path.substr(path.rfind('/') + 1);
        // The index names match in any folder, because just the last part of the path is compared.
        if (name == "version.inf") return assets.now().version;
        if (name == "list.inf") return assets.now().list;
        if (name == "pkgver.inf") return maps.now().version;
        if (name == "pkglist.inf") return maps.now().list;
        if (name == "pkgtankver.inf") return tanks.now().version;
        if (name == "pkgtanklist.inf") return tanks.now().list;

        if (auto page = webPage(path)) return page;

        constexpr std::string_view Packages = "packages/";
        auto safe = safeName(path);
        if (safe && safe->starts_with(Packages)) safe = packagedAsset(safe->substr(Packages.size()));
        std::ifstream in(folder / safe.value_or(""), std::ios::binary);
        if (!safe || !std::filesystem::is_regular_file(folder / *safe) || !in) return std::nullopt;
        std::string body(std::istreambuf_iterator<char>(in), {});
        // The port may be known only at run time, so promotion pages carry a placeholder for the
        // address. Other files are sent unchanged.
        return safe->starts_with("promotions/") && name.ends_with(".xml")
                   ? replaceAll(body, "@server@", address())
                   : body;
    }

    const std::filesystem::path folder;
    const Faults faults;
    const Renewed renewed;
    asio::io_context io;
    tcp::acceptor acceptor;
    // Members are initialised in the order of their declaration. The indexes call address() while
    // they are built, so they must stay below `acceptor`, `folder` and `renewed`.
    Index assets{folder / "assets", [this](const fs::path& files) {
                     return contentIndex(files, address() + "/assets", renewed);
                 }};
    Index maps{folder / "assets",
               [this](const fs::path& files) { return mapPackageIndex(files, address() + "/packages"); }};
    Index tanks{folder / "tank-packages",
                [this](const fs::path& files) { return packageIndex(files, address() + "/tank-packages"); }};
    std::thread thread;
};

ContentServer::ContentServer(std::filesystem::path folder, Faults faults, uint16_t port, Renewed renewed)
    : _inside(std::make_unique<Inside>(std::move(folder), std::move(faults), port, std::move(renewed))) {}
ContentServer::~ContentServer() = default;
std::string ContentServer::address() const { return _inside->address(); }
