#include "quarrow/gameplay/effects/ShadowsService.h"

#include "engine/render/ModelRenderer.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/graphics/ShadowsController.h"
#include "quarrow/gameplay/effects/ShadowsConfig.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

ShadowsService::ShadowsService(Infrastructure::ShadowsController& shadowsController,
                               const Infrastructure::ConfigProvider& configProvider,
                               LevelConfiguration::LevelCreateManager& levelCreateManager,
                               Events::LevelProgressChangeEvent& levelProgressChangeEvent)
    : shadowsController_(shadowsController),
      config_(configProvider.Get<ShadowsConfig>()),
      collectables_(configProvider.Get<CollectablesConfig>()),
      levelCreateManager_(levelCreateManager),
      levelProgressChangeEvent_(levelProgressChangeEvent) {}

void ShadowsService::RestoreSessionState(const LevelSessionData& sessionData) {
    currentLevel_ = sessionData.lastReportedLevel;
}

void ShadowsService::Initialize() {
    if (growing_) return;
    growing_ = levelProgressChangeEvent_.Subscribe([this](const Events::LevelProgressArgs& args) {
        currentLevel_ = args.ChangedLevel(currentLevel_);
        SetShadows();
    });
    SetShadows();
}

void ShadowsService::Deinitialize() {
    growing_.Dispose();
    currentLevel_ = 1;
}

void ShadowsService::SetShadows() {
    shadowsController_.SetShadowsMaxDistance(config_.GetShadowsMaxDistanceByLevel(currentLevel_));
    SetShadowBySize();
}

void ShadowsService::SetShadowBySize() {
    int threshold = config_.GetShadowsOffByLevel(currentLevel_);
    for (CollectableItem* item : levelCreateManager_.GetItems()) {
        const CollectablesData* row = item->IsActive() ? collectables_.TryGet(item->Type()) : nullptr;
        if (!row) continue;
        bool casts = item->Center().y > config_.ShadowOffMaxY() || row->size > threshold;
        if (item->MeshRenderer().CastsShadow() != casts) item->MeshRenderer().SetCastsShadow(casts);
    }
}

}  // namespace Features::Level
