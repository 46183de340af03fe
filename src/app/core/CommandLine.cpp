#include "app/core/CommandLine.h"

#include <cstdio>
#include <map>

namespace {
struct Option {
    std::string ValueName, Help;
    std::function<void(const std::string&)> Apply;
};
std::map<std::string, Option>& Options() {
    static std::map<std::string, Option> options;
    return options;
}

std::string HelpOf(const std::string& name, const Option& option) {
    std::string call = "  --" + name + (option.ValueName.empty() ? "" : " " + option.ValueName);
    call.resize(std::max<size_t>(call.size() + 2, 28), ' ');
    return call + option.Help + "\n";
}
}  // namespace

CommandOption::CommandOption(std::string name, std::string valueName, std::string help,
                             std::function<void(const std::string&)> apply) {
    Options()[name] = {std::move(valueName), std::move(help), std::move(apply)};
}

bool CommandLine::Read(int count, char** arguments) {
    for (int i = 1; i < count; ++i) {
        std::string argument = arguments[i];
        size_t equals = argument.find('=');
        auto option = Options().find(argument.starts_with("--") ? argument.substr(2, equals - 2) : "");
        if (option == Options().end()) {
            std::fprintf(stderr, "There is no option %s; --help lists them.\n", arguments[i]);
            return false;
        }
        auto& [name, meaning] = *option;
        std::string value = equals == argument.npos ? "" : argument.substr(equals + 1);
        if (!meaning.ValueName.empty() && equals == argument.npos) {
            if (++i == count || std::string_view(arguments[i]).starts_with("--")) {
                std::fprintf(stderr, "--%s needs a value.\n%s", name.c_str(), HelpOf(name, meaning).c_str());
                return false;
            }
            value = arguments[i];
        }
        try {
            meaning.Apply(value);
        } catch (const std::exception&) {
            std::fprintf(stderr, "--%s can't be \"%s\".\n%s", name.c_str(), value.c_str(),
                         HelpOf(name, meaning).c_str());
            return false;
        }
    }
    return true;
}

std::string CommandLine::Help() {
    std::string help;
    for (auto& [name, option] : Options()) help += HelpOf(name, option);
    return help;
}
