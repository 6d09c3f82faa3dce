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

// The services of the operating system, which all code reaches through rt(). A RuntimeScope makes a Runtime
// the current one: the real one in the program, a simulated one in tests.
struct Runtime {
    const Clock& clock;
    EventLoop& loop;
    Application& app;
    Network& network;
    Http& http;
    Files& files;
    DeviceSettings& store;
    SecretStore& secrets;
    Audio& audio;
    Extensions& extensions;
    Stage* stage = nullptr;      // null without a window
    Stage3D* stage3D = nullptr;  // the 3D picture behind the stage
    Worker* worker = nullptr;    // decodes pictures; if null, as in tests, the calling thread does it
};

Runtime& rt();  // throws if there is no current Runtime

class RuntimeScope {
public:
    explicit RuntimeScope(Runtime& runtime);
    ~RuntimeScope();
    RuntimeScope(const RuntimeScope&) = delete;

private:
    Runtime* _before;
};
