#include <fcntl.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <random>
#include <set>
#include <sstream>

#include "Assets.h"
#include "peers/content/ContentIndex.h"
#include "runtime/base/Codecs.h"
#include "tools/models/AllCores.h"

// make-assets ASSETS APP MAKERS: converts the descriptions in the folder ASSETS into files in the application
// folder APP. Each kind of description has its own maker, a source file in the folder MAKERS. Only changed
// descriptions are converted again, or all descriptions of a maker whose source has changed.

namespace fs = std::filesystem;

namespace {

std::vector<const Maker*>& makers() {
    static std::vector<const Maker*> all;
    return all;
}

std::string read(const fs::path& file) {
    std::ifstream in(file, std::ios::binary);
    std::ostringstream text;
    text << in.rdbuf();
    if (!in) throw Error("cannot read " + file.string());
    return text.str();
}

// Writes the whole file or nothing, so that an interrupted build leaves no damaged files.
void write(const fs::path& file, Span bytes) {
    fs::create_directories(file.parent_path());
    const fs::path fresh = file.string() + ".new";
    std::ofstream out(fresh, std::ios::binary);
    out.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    out.close();
    if (!out) throw Error("cannot write " + fresh.string());
    fs::rename(fresh, file);
}

uint64_t mix(uint64_t sum, std::string_view text) {
    for (const char c : text) sum = (sum ^ static_cast<uint8_t>(c)) * 0x100000001B3;
    return (sum ^ 0xFF) * 0x100000001B3;
}

std::vector<fs::path> filesIn(const fs::path& folder, std::string_view ending) {
    std::vector<fs::path> files;
    if (!fs::exists(folder)) return files;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file() && entry.path().generic_string().ends_with(ending))
            files.push_back(entry.path());
    }
    std::ranges::sort(files, {}, [](const fs::path& file) { return std::pair(file.parent_path(), file); });
    return files;
}

// A maker and the sources that it converts in one call, with the files made from them.
struct Job {
    const Maker* maker;
    std::string file;
    std::vector<Source> sources;
    uint64_t sum;
    std::vector<std::string> made{};
    std::string error{};

    std::string name() const { return std::string(maker->name) + ':' + file; }
};

// Adds a source file, the project's headers that it includes, and the source files that belong to these
// headers.
void addWithIncludes(const fs::path& file, const fs::path& root, std::set<fs::path>& found) {
    if (!fs::is_regular_file(file) || !found.insert(file.lexically_normal()).second) return;
    addWithIncludes(fs::path(file).replace_extension(".cpp"), root, found);
    std::istringstream lines(read(file));
    for (std::string line; std::getline(lines, line);) {
        constexpr std::string_view Include = "#include \"";
        if (!line.starts_with(Include)) continue;
        const std::string name = line.substr(Include.size(), line.find('"', Include.size()) - Include.size());
        for (const fs::path& folder : {file.parent_path(), root / "src", root})
            addWithIncludes(folder / name, root, found);
    }
}

// Returns a checksum of all that a maker is built from: its source, such as tools/assets/portraits.cpp, the
// folder tools/portraits, and all that they include. Pictures.h and Tables.h are implemented in files with
// other names, which are added separately.
uint64_t sourcesSum(const Maker& maker, const fs::path& folder) {
    const fs::path root = folder.parent_path().parent_path(), source = fs::path(maker.source).filename();
    std::set<fs::path> files;
    addWithIncludes(folder / source, root, files);
    for (const fs::path& file : filesIn(folder.parent_path() / source.stem(), ".cpp"))
        addWithIncludes(file, root, files);
    if (files.contains(folder / "Pictures.h")) {
        for (const char* body : {"pictures.cpp", "atlases.cpp"}) addWithIncludes(folder / body, root, files);
    }
    if (files.contains(root / "src/data/Tables.h"))
        addWithIncludes(root / "src/data/rows/RowTypes.cpp", root, files);
    addWithIncludes(folder / "make-assets.cpp", root, files);
    uint64_t sum = 0;
    for (const fs::path& file : files) sum = mix(sum, read(file));
    return sum;
}

std::vector<Job> jobs(const fs::path& assets, const fs::path& makersSource) {
    std::vector<Job> jobs;
    for (const Maker* maker : makers()) {
        const uint64_t makersSum = mix(sourcesSum(*maker, makersSource), maker->name);
        const fs::path folder = assets / maker->folder;
        const auto files = filesIn(folder, maker->ending);
        fs::path last;  // folder of the previous file
        for (const fs::path& file : files) {
            const std::string name = file.lexically_relative(folder).replace_extension().generic_string();
            const bool isNewFolder = std::exchange(last, file.parent_path()) != file.parent_path();
            if (&file == &files.front() || maker->takes == Maker::Takes::One ||
                (maker->takes == Maker::Takes::Folder && isNewFolder))
                jobs.push_back({maker, file.lexically_relative(assets).generic_string(), {}, makersSum});
            Job& job = jobs.back();
            job.sources.push_back({name, read(file)});
            job.sum = mix(mix(job.sum, name), job.sources.back().text);
        }
    }
    return jobs;
}

// A job of the last run: its checksum and the files that it made.
struct Done {
    uint64_t sum;
    std::vector<std::string> files;
};
using Record = std::map<std::string, Done>;

Record readRecord(const fs::path& file) {
    Record record;
    std::ifstream in(file);
    for (std::string line; std::getline(in, line);) {
        std::istringstream words(line);
        std::string job, made;
        Done done;
        words >> job >> done.sum;
        while (words >> made) done.files.push_back(made);
        record[job] = std::move(done);
    }
    return record;
}

// A lock for one job. If several checkouts build at once, only one does the job, and the others wait for it.
// The lock ends with the process.
class JobLock {
public:
    JobLock(const fs::path& folder, uint64_t job) {
        fs::create_directories(folder);
        _file = open((folder / "turns").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
        struct flock place{};
        place.l_type = F_WRLCK;
        place.l_start = static_cast<off_t>(job >> 1);
        place.l_len = 1;
        fcntl(_file, F_OFD_SETLKW, &place);
    }
    ~JobLock() { close(_file); }
    JobLock(const JobLock&) = delete;
    JobLock& operator=(const JobLock&) = delete;

private:
    int _file;
};

// A cache of all files that were made on this machine, by the checksum of their job. All checkouts and
// build presets share it.
class JobCache {
public:
    explicit JobCache(const fs::path& app) {
        const char *cache = std::getenv("XDG_CACHE_HOME"), *home = std::getenv("HOME");
        _folder = cache  ? fs::path(cache) / "brakmoor-assets"
                  : home ? fs::path(home) / ".cache/brakmoor-assets"
                         : fs::path(app.string() + ".store");
    }

    // Returns the folder with the job's files. Makes the files first if the cache lacks them.
    fs::path files(const Job& job) const {
        const fs::path kept = _folder / std::to_string(job.sum);
        const JobLock lock(_folder, job.sum);
        if (!fs::exists(kept)) {
            const fs::path fresh = kept.string() + "." + std::to_string(std::random_device()());
            Output out;
            job.maker->make(job.sources, out);
            fs::create_directories(fresh);
            for (const Output::File& file : out.files) write(fresh / file.name, file.bytes);
            fs::rename(fresh, kept);
        }
        fs::last_write_time(kept, fs::file_time_type::clock::now());
        return kept;
    }

    void forgetUnused() const {
        const auto limit = fs::file_time_type::clock::now() - std::chrono::days(14);
        std::error_code goneMeanwhile;
        for (const auto& entry : fs::directory_iterator(_folder, goneMeanwhile)) {
            if (entry.last_write_time(goneMeanwhile) < limit) fs::remove_all(entry.path(), goneMeanwhile);
        }
    }

private:
    fs::path _folder;
};

void run(Job& job, const JobCache& cache, const fs::path& app) {
    try {
        const fs::path made = cache.files(job);
        for (const auto& entry : fs::recursive_directory_iterator(made)) {
            if (!entry.is_regular_file()) continue;
            const std::string name = fs::relative(entry.path(), made).generic_string();
            fs::create_directories((app / name).parent_path());
            fs::copy_file(entry.path(), app / name, fs::copy_options::overwrite_existing);
            job.made.push_back(name);
        }
    } catch (const std::exception& error) {
        job.error = error.what();
    }
}

int makeAssets(const fs::path& assets, const fs::path& app, const fs::path& makersSource) {
    const fs::path recordFile = app.string() + ".made";
    const Record before = readRecord(recordFile);
    std::vector<Job> all = jobs(assets, makersSource);
    std::vector<Job*> open;
    for (Job& job : all) {
        const auto done = before.find(job.name());
        if (done != before.end() && done->second.sum == job.sum &&
            std::ranges::all_of(done->second.files, [&](const auto& file) { return fs::exists(app / file); }))
            job.made = done->second.files;
        else
            open.push_back(&job);
    }

    const JobCache cache(app);
    onAllCores(int(open.size()), [&](int i) { run(*open[i], cache, app); });
    if (!open.empty()) cache.forgetUnused();

    std::set<std::string> made;
    std::string record;
    int failed = 0;
    for (const Job& job : all) {
        if (!job.error.empty()) {
            // For a maker that takes all files, job.file is only the first of them.
            const bool takesAll = job.maker->takes == Maker::Takes::All;
            std::cerr << "assets/" << (takesAll ? job.maker->folder : job.file) << ": " << job.error << "\n";
            ++failed;
            continue;
        }
        record += job.name() + ' ' + std::to_string(job.sum);
        for (const std::string& file : job.made) {
            if (!made.insert(file).second) {
                std::cerr << "assets/" << job.file << ": " << file << " is made twice\n";
                ++failed;
            }
            record += ' ' + file;
        }
        record += '\n';
    }
    if (!failed) {
        for (const auto& [job, done] : before) {
            for (const std::string& file : done.files) {
                if (!made.contains(file)) fs::remove(app / file);
            }
        }
    }
    write(recordFile, span(record));
    if (failed) return 1;

    // From these two files, the client knows which versions it was installed with, so that it downloads only
    // newer files.
    const ContentIndex index = contentIndex(app / "assets", "");
    write(app / "version.inf", lzma(span(index.version)));
    write(app / "list.inf", lzma(span(index.list)));
    return 0;
}

}  // namespace

Maker::Maker(Takes takes, std::string_view name, std::string_view folder, std::string_view ending,
             std::string_view source, Make make)
    : takes(takes), name(name), folder(folder), ending(ending), source(source), make(make) {
    makers().push_back(this);
}

void Output::ship(const std::string& name, Span bytes) {
    // Compressing a picture doesn't make it smaller, and unpacking it would take 1.5 times as long as
    // decoding it.
    if (view(bytes).starts_with("\x89PNG")) return shipPlain(name, bytes);
    files.push_back({name, lzma(bytes)});
}
void Output::shipPlain(const std::string& name, Span bytes) {
    files.push_back({name, Bytes(bytes.begin(), bytes.end())});
}

int main(int count, char** arguments) {
    if (count != 4) {
        std::cerr << "make-assets ASSETS APP MAKERS\n";
        return 2;
    }
    // Large pictures are allocated and freed all the time, so their memory is kept for the next ones.
    mallopt(M_ARENA_MAX, 1);
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, -1);
    try {
        return makeAssets(arguments[1], arguments[2], arguments[3]);
    } catch (const std::exception& error) {
        std::cerr << "make-assets: " << error.what() << "\n";
        return 1;
    }
}
