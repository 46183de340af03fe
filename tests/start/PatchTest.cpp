#include "TestEngine.h"
#include "TestTexts.h"
#include "start/entry/RevletManager.h"

using namespace Ferrunkit::Asset;

TEST_CASE("patches are loaded in the order of their list when the game's makers have signed them") {
    TestEngine engine;
    Log::SetSink([](LogLevel, std::string_view) {});
    std::string heard;
    struct Runtime : HotFixRuntime {
        std::string& Heard;
        explicit Runtime(std::string& heard) : Heard(heard) {}
        void Load(const std::string& patch) override { Heard += "+" + patch.substr(12); }
        void Unload(const std::string& module) override { Heard += "-" + module; }
    };
    HotFixRuntime::Use(std::make_unique<Runtime>(heard));
    RevletManager& patches = RevletManager::Instance();
    patches.Init();
    CHECK(heard == "");

    TestTexts texts;
    texts["settings/patchsettings"] = R"({"PublicKey": "2hlBaQxTZclx//fuU5kdZ7/w65QvgpjfdJAjz3PbpzU="})";
    texts["patches/patchlist"] = "B.patch\n\nnone.patch\nbad.patch\nA.patch\nbare.patch\nB.patch\n";
    texts["patches/a.patch"] = texts["patches/bare.patch"] = "new code of A";
    texts["patches/b.patch"] = texts["patches/bad.patch"] = "new code of B";
    texts["patches/a.patch.sig"] = texts["patches/bad.patch.sig"] =
        "XhBD4vVMC5e+X2YY6qg7wWLckVZiZoFLZXFE6KCYtdXQy88S91cElcWW6xSJNHURBsvpP3hNEiaNDgxUyTpLBA==";
    texts["patches/b.patch.sig"] =
        "yvlSWwO3C0LyttbQEu8KN8eqLp/kPkPdHuU+QczSanCVBKS76vqGZ8xFNRAM0slaL0WrKUioahP10RQ+oXmmDw==\n";
    patches.Init();
    CHECK(heard == "+B+A");
    patches.Init();
    CHECK(heard == "+B+A-B-A+B+A");
    patches.Clear();
    CHECK(heard == "+B+A-B-A+B+A-B-A");
}
