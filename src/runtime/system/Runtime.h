#pragma once
#include "runtime/base/EventLoop.h"
#include "runtime/system/Application.h"
#include "runtime/system/Audio.h"
#include "runtime/system/Extensions.h"
#include "runtime/system/Files.h"
#include "runtime/system/Http.h"
#include "runtime/system/Secrets.h"
#include "runtime/system/TcpSocket.h"

class Stage;
class Stage3D;
class Worker;

// All that the operating system gives, in one hand. `main` or a test's RuntimeScope says which one stands;
// whoever needs a service asks rt() for it.
struct Runtime {
    const Clock& clock;
    EventLoop& loop;
    Application& app;
    Network& network;
    Http& http;
    Files& files;
    SharedStore& store;
    SecretStore& secrets;
    Audio& audio;
    Extensions& extensions;
    Stage* stage = nullptr;      // null where nothing is shown
    Stage3D* stage3D = nullptr;  // the 3D picture behind it
    Worker* worker = nullptr;    // decodes pictures; without one, as in tests, whoever asks does it himself
};

Runtime& rt();  // throws when none stands

class RuntimeScope {
public:
    explicit RuntimeScope(Runtime& runtime);
    ~RuntimeScope();
    RuntimeScope(const RuntimeScope&) = delete;

private:
    Runtime* _before;
};
