#pragma once
#include <doctest/doctest.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <string>

// The game server of tools/server in a process of its own, for one test.
class TestServer {
public:
    TestServer() {
        namespace fs = std::filesystem;
        fs::path project = fs::read_symlink("/proc/self/exe").parent_path();
        while (project != project.root_path() && !fs::exists(project / Program)) project = project.parent_path();
        std::string program = project / Program;
        REQUIRE_MESSAGE(fs::exists(fs::path(program).replace_filename("node_modules")),
                        "the game server wants: npm ci --prefix tools/server");
        int ends[2];
        REQUIRE(pipe(ends) == 0);
        _process = fork();
        REQUIRE(_process >= 0);  // or ending it would end all that run here
        if (_process == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);  // it ends with the tests, even if they crash
            dup2(ends[1], STDOUT_FILENO);
            execlp("node", "node", program.c_str(), "--port", "0", nullptr);
            _exit(1);
        }
        close(ends[1]);
        char c;
        while (read(ends[0], &c, 1) == 1 && c != '\n') Address += c;  // it tells its address once it listens
        close(ends[0]);
    }
    TestServer(const TestServer&) = delete;
    ~TestServer() {
        kill(_process, SIGKILL);
        waitpid(_process, nullptr, 0);
    }

    std::string Address;  // "" when it could not be started

private:
    static constexpr const char* Program = "tools/server/server.js";
    pid_t _process = -1;
};
