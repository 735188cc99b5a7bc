#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "engine/base/Enum.h"

namespace GameServer {

BOOST_DEFINE_ENUM_CLASS(CosmeticType, HomeRunCelebrations, Emotes, BallTrails)

// What either side of a match has equipped.
class ICosmeticsFunctions {
public:
    virtual ~ICosmeticsFunctions() = default;

    virtual std::string GetActive(CosmeticType) const = 0;
};

// The things that change only how a match looks, by their ids.
class CosmeticsFunctions final : public TuningFacade<CosmeticsFunctions>, public ICosmeticsFunctions {
public:
    using CosmeticType = GameServer::CosmeticType;

    using TuningFacade::TuningFacade;

    std::vector<std::string> GetAll(CosmeticType) const;
    std::string GetVisualKey(CosmeticType, std::string_view cosmeticId) const;

    std::vector<std::string> GetOwned(CosmeticType) const;
    bool IsOwned(CosmeticType, std::string_view id) const;
    std::string GetActive(CosmeticType) const override;

    // Owned, and not looked at yet.
    std::vector<std::string> GetNew(CosmeticType) const;
    int64_t GetNewCount(CosmeticType type) const { return std::ssize(GetNew(type)); }
    int64_t GetAllNewCount() const;
};

} // namespace GameServer
