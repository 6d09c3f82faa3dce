// Takes pictures while the game is played, or records its sound.
#include <thread>

#include "Shot.h"
#include "game/player/GameStepManager.h"
#include "peers/hall/Battles.h"
#include "sound/SoundController.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"
#include "tests/fixture/TutorialPlayer.h"

// Every step of the tutorial. The word "phone" shows it as on a phone.
SHOT(tutorial) {
    const bool phone = std::ranges::count(shot.words, "phone");
    Game game({.role = hall::Role::Newcomer,
               .device = phone ? DeviceKind::Android : DeviceKind::Desktop,
               .width = shot.width,
               .height = shot.height,
               .drawn = true,
               .toLobby = false});
    game.hall().part<hall::Battles>().limitTo(20);
    int count = 100;
    const auto picture = [&] {
        game.wait(500);
        game.picture((phone ? "tutorial-phone-" : "tutorial-") + std::to_string(++count).substr(1));
        return true;
    };
    TutorialPlayer player(game);
    player.onTip = [&](const std::string&) { return picture(); };
    for (std::string seen; !GameStepManager::isOutOfGamestep(); player.obey()) {
        game.wait(1500);
        std::string screen = game.screen();
        // Removes all digits; otherwise, each step of a countdown would count as a new screen.
        std::erase_if(screen, [](char letter) { return std::isdigit(uint8_t(letter)); });
        if (std::exchange(seen, screen) != screen && game.state() != StateType::GameplayState) picture();
    }
    picture();
}

namespace {

// Plays the sounds of the test runtime through the real mixer, into a file. The mixer plays in real time, so
// the game waits for it.
class Recorder {
public:
    Recorder(Game& game, std::filesystem::path file) : _game(game), _file(std::move(file)) {
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", _file.c_str(), 1);
        _mixer = openAudio(rt().loop, rt().files);
    }
    void mark(const char* what) const { std::printf("%6.2f s  %s\n", double(recordedMs()) / 1000, what); }

private:
    int64_t recordedMs() const { return int64_t(std::filesystem::file_size(_file)) * 10 / 1764; }
    void frame() {
        for (const auto& asked : _game.runtime().audio.voices) {
            Ref<Voice>& voice = _voices[asked.get()];
            if (!voice && asked->playing) {
                Ref<Sound>& sound = _sounds[asked->path];
                if (!sound) sound = _mixer->load(asked->path);
                voice = _mixer->play(sound, asked->startMs, asked->loops,
                                     [this, asked] { _game.runtime().audio.finish(asked); });
            }
            if (voice) asked->playing ? voice->set(asked->volume, asked->pan) : voice->stop();
        }
        while (recordedMs() < rt().clock.ms() - _startMs)
            std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }

    Game& _game;
    const std::filesystem::path _file;
    const int64_t _startMs = rt().clock.ms();
    std::unique_ptr<Audio> _mixer;
    std::map<std::string, Ref<Sound>> _sounds;
    std::map<const FakeVoice*, Ref<Voice>> _voices;
    const Subscription _frames = rt().loop.onFrame([this] { frame(); });
};

}  // namespace

// Records a minute of a battle to build/shots/battle.raw: 16 bits left and right, 44,100 times a second.
SHOT(battle_sound) {
    const auto folder = appFolder().parent_path().parent_path() / "shots";
    std::filesystem::create_directories(folder);
    Game game;
    std::optional<Recorder> recorder;
    {
        Fight fight(game, {.type = BATTLE_TYPE::FREE_MULTI_PLAY_TYPE});
        game.wait(15'000);
        std::erase_if(game.runtime().audio.voices, [](const auto& voice) { return voice->loops == 0; });
        recorder.emplace(game, folder / "battle.raw");
        recorder->mark("the fight");
        fight.play(40'000);
        fight.leave();
    }
    Fight fight(game, {.calm = true});
    arena::Fighter& foe = fight.duel();
    for (const double side : {-1, 1}) {
        fight.put(foe, fight.fighter().position() + Fight::me().getTurretRightDir() * (8 * side));
        game.wait(1500);
        recorder->mark(side < 0 ? "a shot to the left" : "a shot to the right");
        Fight::tank(foe).soundObject().fire();
        game.wait(1500);
    }
    recorder->mark("muted");
    SoundController::saveAndClearMuteFactors();
    SoundController::setMuteSound(true);
    game.hold(' ', 3000);
}
