#pragma once

#include "core/helpers/component_extensions.h"
#include "platform/game.h"

#include <vector>

namespace game
{

/// Switches and finds scene objects in numbers. What is gone is skipped.
class SceneObjects
{
public:
    static void SetState(const std::vector<Handle<Object>>& objects, bool state)
    {
        for (const Handle<Object>& object : objects)
            SetActive(object, state);
    }
    template <class T>
    static void SetState(const std::vector<Handle<T>>& behaviours, bool state)
    {
        for (const Handle<T>& behaviour : behaviours)
        {
            if (behaviour)
                behaviour->SetEnabled(state);
        }
    }
    /// The scene objects of the components.
    template <class T>
    static void SetStateGo(const std::vector<Handle<T>>& behaviours, bool state)
    {
        for (const Handle<T>& behaviour : behaviours)
            SetActive(behaviour, state);
    }

    static void DeleteChildren(Object& transform);
    /// The objects of every active T on the transform and below it.
    template <class T>
    static void DeleteChildren(Object& transform)
    {
        for (const Handle<T>& found : transform.FindAllDown<T>())
            Destroy(found);
    }

    /// In the loaded scenes, switched off ones included.
    template <class T>
    static Handle<T> GetSceneObject(Game& game)
    {
        return game.world().Find<T>(Inactive::Included);
    }
    template <class T>
    static std::vector<Handle<T>> GetSceneObjects(Game& game)
    {
        return game.world().FindAll<T>(Inactive::Included);
    }
};

} // namespace game
