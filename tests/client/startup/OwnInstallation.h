#pragma once

#include "client/Prelude.h"
#include "engine/base/Files.h"
#include "engine/device/Folders.h"
#include "tests/support/Stage.h"

// A stage whose tuning and bundle lists are copies that a test may break. The rest of the content is the shipped one.
struct OwnInstallation : Stage {
    OwnInstallation()
    {
        for (const Files::Path& shipped : Files::List(Files::ProgramFolder() / "content"))
            if (shipped.filename() != "tuning")
                std::filesystem::create_symlink(shipped, Folders::Packaged() / shipped.filename());
        Repair();
    }

    static void Repair()
    {
        using Copy = std::filesystem::copy_options;
        for (const char* folder : {"content/tuning", "streaming"}) {
            const Files::Path own = Folders::Packaged().parent_path() / folder;
            std::filesystem::remove_all(own);
            std::filesystem::copy(Files::ProgramFolder() / folder, own, Copy::recursive | Copy::copy_symlinks);
        }
    }
};
