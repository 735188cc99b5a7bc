#include "client/common/vtDictionary.h"

std::string MissingKeyMessage(const std::string& key)
{
    return Format("Key='{0}'.  The given key was not present in the dictionary.", key);
}

std::string DoubleKeyMessage(const std::string& key)
{
    return Format("Key='{0}'.  An item with the same key has already been added. Key: {0}\nParameter name: key", key);
}
