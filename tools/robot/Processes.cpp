#include "robot/Processes.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>

namespace Robot {

std::map<std::string, std::string> RunApart(const std::vector<std::string>& names, size_t sideBySide,
                                            const std::function<std::string(const std::string&)>& work) {
    std::map<pid_t, std::pair<std::string, FILE*>> running;
    std::map<std::string, std::string> answers;
    auto takeOne = [&] {
        int status = 0;
        auto child = running.extract(wait(&status));
        auto& [name, answer] = child.mapped();
        std::string text(static_cast<size_t>(std::ftell(answer)), '\0');
        std::rewind(answer);
        text.resize(std::fread(text.data(), 1, text.size(), answer));
        std::fclose(answer);
        if (status != 0) throw std::runtime_error(name + " was not played to the end");
        answers[name] = std::move(text);
    };
    for (const std::string& name : names) {
        if (running.size() >= sideBySide) takeOne();
        FILE* answer = std::tmpfile();
        std::fflush(stdout);
        pid_t child = fork();
        if (child == 0) {
            std::string text = work(name);
            std::fwrite(text.data(), 1, text.size(), answer);
            std::fflush(answer);
            std::fflush(stdout);
            _exit(0);
        }
        running[child] = {name, answer};
    }
    while (!running.empty()) takeOne();
    return answers;
}

}  // namespace Robot
