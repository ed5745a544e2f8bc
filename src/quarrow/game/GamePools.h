// The pools that live for the whole run, below the PoolService's object.
#pragma once

namespace Engine {
class SceneObject;
}

namespace Infrastructure::Pool {

void AddPools(Engine::SceneObject& poolService);

}  // namespace Infrastructure::Pool
