// What copies of a scene object are made from: a layout function. It gets a new, still inactive object,
// builds what stands below it and adds the component by which others know it. Services that it names after
// the object come from the scope that makes the copy:
//
//     GiftPopup& BuildGiftPopup(SceneObject& popup);
//     ShopPopup& BuildShopPopup(SceneObject& popup, const SpriteAtlas& pictures);
#pragma once

#include <functional>

#include "engine/scene/SceneObject.h"

namespace Infrastructure {

struct ObjectTemplate {
    std::string name;
    std::function<void(Engine::SceneObject& object, Engine::Scope& services)> layOut;

    ObjectTemplate() = default;
    // Its name is that of the component's class.
    template <class View, class... Services>
    ObjectTemplate(View& (*build)(Engine::SceneObject&, Services&...))
        : name(Engine::ShortTypeName<View>()),
          layOut([build](Engine::SceneObject& object, Engine::Scope& services) {
              build(object, services.Resolve<std::remove_const_t<Services>>()...);
          }) {}
    // From any function of the object alone.
    template <std::invocable<Engine::SceneObject&> Build>
    ObjectTemplate(std::string name, Build build)
        : name(std::move(name)),
          layOut([build](Engine::SceneObject& object, Engine::Scope&) { build(object); }) {}
};

}  // namespace Infrastructure
