#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/data/OrderedMap.h"
#include "platform/drawing/ModelView.h"

/// Puts a car together from its model: the wheels turn by themselves, so they are taken out of the body.
class CarAssembly : public Component {
public:
    AssetRef<ModelAsset> model;
    Ref<ModelView> body;
    std::vector<Ref<SceneObject>> wheels;  // front left, front right, rear left, rear right, on the ground
    Ref<SceneObject> tailLightLeft, tailLightRight;
    OrderedMap<std::string, Ref<ModelView>> parts;  // that can be taken off, by their names in the model
    FIELDS(model, body, wheels, tailLightLeft, tailLightRight, parts)

    /// The last material of a wheel: the gaps between its spokes.
    static constexpr Colour gapColour{0.07f, 0.08f, 0.09f};

    /// Or only the tyres, where others hide them.
    void ShowOwnRims(bool areSeen) const;

private:
    /// A mesh for who is near, and a simpler one.
    struct Look {
        explicit Look(std::vector<Shape> shapes);
        void ShowOn(ModelView& view) const { view.SetMesh(near, far); }
        std::shared_ptr<const Mesh> near, far;
    };
    struct Wheel {
        Ref<ModelView> view;
        Look whole, tyre;
    };
    void OnCreated() override;
    void PlaceLights() const;
    void BuildWheels(std::vector<Shape> shapes, size_t first);

    std::vector<Wheel> wheelViews;
};
