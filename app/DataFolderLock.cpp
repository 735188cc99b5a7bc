#include "app/DataFolderLock.h"

#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace app {

using namespace engine;

DataFolderLock::DataFolderLock(const Files::Path& folder)
{
    Files::CreateFolder(folder);
    m_descriptor = open(folder.c_str(), O_RDONLY | O_CLOEXEC);
    // A file system that has no locks must not keep the player out.
    if (flock(m_descriptor, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
        return;

    close(m_descriptor);
    throw Error(
        Format("The game is already running on the folder {0}\nClose that one, or name another folder with --data.",
               folder.string()));
}

DataFolderLock::~DataFolderLock()
{
    close(m_descriptor);
}

} // namespace app
