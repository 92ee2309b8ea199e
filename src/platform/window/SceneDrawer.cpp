/*
 * Turns a picture into Filament's cameras, renderables, sun and material numbers, touching mostly
 * what has changed. Show sets all this up for one frame, and Render then draws as many views as
 * Show counted. Each non-empty model takes the next place in a list, while its vertices sit in a
 * cache keyed by the mesh's version, so places and pictures can share them. A frame counter stamps
 * each cached mesh on use and decides when unused ones go. Whatever has a direction or position is
 * mirrored in z before Filament gets it.
 */
#include "platform/window/SceneDrawer.h"

#include <filament/Camera.h>
#include <filament/IndirectLight.h>
#include <filament/LightManager.h>
#include <filament/Renderer.h>
#include <filament/TransformManager.h>
#include <math/mat4.h>

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>

#include "platform/drawing/RenderQuality.h"
#include "platform/drawing/ShaderVariant.h"
#include "platform/window/Filament.h"

using filament::IndexBuffer;
using filament::IndirectLight;
using filament::LightManager;
using filament::MaterialInstance;
using filament::RenderableManager;
using filament::VertexAttribute;
using filament::VertexBuffer;
using filament::math::float3;
using filament::math::float4;
using filament::math::mat4f;

namespace {
constexpr unsigned char solidPackage[] = {
#include "materials/solid.inc"
};
constexpr unsigned char glassPackage[] = {
#include "materials/glass.inc"
};
constexpr unsigned char sceneryPackage[] = {
#include "materials/scenery.inc"
};
constexpr unsigned char skyPackage[] = {
#include "materials/sky.inc"
};

// Both the age at which an unused mesh may go and the interval between sweeps, so one really goes
// 120 to 239 frames after its last use.
constexpr unsigned framesToKeepMesh = 120;
constexpr float widest = 400;  // metres from the middle
// Filament draws lower numbers first and takes 4 for ordinary things, so the sky comes after even
// the widest models.
constexpr uint8_t lastThings = 5, skyPriority = 6;

float3 Mirrored(glm::vec3 v) { return {v.x, v.y, -v.z}; }

// Alpha is left out, so callers that need it pass it on themselves. A channel of 0.5 becomes about
// 0.218.
float3 Linear(Colour colour) {
    return {std::pow(colour.r, 2.2f), std::pow(colour.g, 2.2f), std::pow(colour.b, 2.2f)};
}

// The same as mirroring z before and after the matrix: entries with exactly one index of 2 change
// sign, such as the z of the translation, while [2][2] is negated twice and stays.
mat4f Mirrored(const glm::mat4& m) {
    mat4f result;
    for (int column = 0; column < 4; column++)
        for (int row = 0; row < 4; row++)
            result[column][row] = (column == 2) != (row == 2) ? -m[column][row] : m[column][row];
    return result;
}

/// A vertex as the graphics card gets it.
struct GpuVertex {
    float position[3];
    int16_t frame[4];  // the quaternion that turns z to the normal
    uint8_t slot[4];   // and how much sky and sun it sees
};

// Expects a normal of unit length. One that points along x gives (0, 1, 0, 1), which shortened to
// unit length is a quarter turn about y, stored as (0, 23170, 0, 23170).
GpuVertex Pack(const Mesh::Vertex& vertex) {
    const float3 normal = Mirrored(vertex.normal);
    // Halfway between z and the normal; a normal straight against z turns about x.
    float4 turn(-normal.y, normal.x, 0, 1 + normal.z);
    const float length = std::sqrt(dot(turn, turn));
    turn = length > 1e-4f ? turn / length : float4(1, 0, 0, 0);
    GpuVertex packed{{vertex.position.x, vertex.position.y, -vertex.position.z}, {}, {}};
    // Filament reads the handedness off the sign of w, which must therefore not be zero.
    turn.w = std::max(turn.w, 1.0f / 32767);
    // Rounded, not cut off, so that the smallest w arrives as 1 and can't slip to 0.
    for (int i = 0; i < 4; i++) packed.frame[i] = static_cast<int16_t>(std::lround(turn[i] * 32767));
    packed.slot[0] = vertex.slot;
    packed.slot[1] = vertex.shade;
    packed.slot[2] = vertex.sun;
    return packed;
}
}  // namespace

// The scene must be there before the sky and the soft drawer, which are handed it; the order of
// the members in the header ensures that. The materials stand in the order of Look, which indexes
// them.
SceneDrawer::SceneDrawer(filament::Engine& engine, AtlasTexture& glyphs)
    : engine(engine),
      scene(engine.createScene()),
      sky(engine, *scene, skyPackage, skyPriority),
      soft(engine, *scene, glyphs),
      materials{BuildMaterial(engine, solidPackage), BuildMaterial(engine, glassPackage),
                BuildMaterial(engine, sceneryPackage)} {
    AddSight();
    sunEntity = utils::EntityManager::get().create();
    // Metres from the camera where they are sharpest. With Filament's own 1 to 100 they fall apart when the
    // camera looks towards the sun.
    shadows.shadowNearHint = 8;
    shadows.shadowFarHint = 40;
    shadows.constantBias = 0.03f;  // these two keep surfaces from striping themselves
    shadows.polygonOffsetSlope = 5;
    LightManager::Builder(LightManager::Type::DIRECTIONAL)
        .castShadows(true)
        .shadowOptions(shadows)
        .build(engine, sunEntity);
    scene->addEntity(sunEntity);
    // Needs the sun's light, built above. It also fills in what Show compares with, so a first
    // picture with the default environment and no soft shadows needs no second one.
    ShowEnvironment({});
}

// Users go before what they use: renderables before their buffers and material instances, and
// those before the materials.
SceneDrawer::~SceneDrawer() {
    for (Place& place : places) Destroy(place);
    for (auto& [version, mesh] : meshes) engine.destroy(mesh.vertices), engine.destroy(mesh.indices);
    engine.destroy(sunEntity);
    for (auto* material : materials) engine.destroy(material);
    engine.destroy(ambient);
    for (const Sight& sight : sights) engine.destroyCameraComponent(sight.camera), engine.destroy(sight.view);
    engine.destroy(scene);
}

// The n-th sight sees only bit n of the layer masks, as ShowTo sets them: the first has 1, the
// second 2, the eighth 128. Only the first gets shadows, since the list is still empty then.
void SceneDrawer::AddSight() {
    const Sight sight{engine.createView(), utils::EntityManager::get().create()};
    auto* camera = engine.createCamera(sight.camera);
    // Keeps Filament from scaling the light; the picture's own exposure travels with the numbers
    // in ShowEnvironment.
    camera->setExposure(1.0f);
    sight.view->setScene(scene);
    sight.view->setCamera(camera);
    sight.view->setPostProcessingEnabled(false);
    sight.view->setShadowingEnabled(sights.empty());
    sight.view->setVisibleLayers(0xff, static_cast<uint8_t>(1 << sights.size()));
    sight.view->setRenderTarget(target);
    sight.view->setViewport(targetSize);
    sights.push_back(sight);
}

// Remembered as well as applied, because AddSight gives both to the sights that come later.
void SceneDrawer::SetTarget(filament::RenderTarget* newTarget, const filament::Viewport& size) {
    target = newTarget;
    targetSize = size;
    for (const Sight& sight : sights) sight.view->setRenderTarget(target), sight.view->setViewport(size);
}

void SceneDrawer::Render(filament::Renderer& renderer) {
    for (size_t i = 0; i < sightCount; i++) {
        // What is there stays behind what comes over it.
        if (i == 1) renderer.setClearOptions({.discard = false});
        renderer.render(sights[i].view);
    }
    // Back to the defaults, or the first view of the next frame would start with the options meant
    // for those drawn over it.
    if (sightCount > 1) renderer.setClearOptions({});
}

// The order matters: the camera's position decides which models cast shadows, and the number of
// sights must be known before ShowTo gives out their bits.
void SceneDrawer::Show(Picture& picture, float aspect) {
    frame++;
    cameraPosition = picture.camera.position;
    ShowCamera(sights[0], picture.camera, aspect);
    constexpr size_t most = 8;  // as many as Filament has layers
    // The first camera counts, too, so at most seven of those in picture.over are drawn and the
    // rest are left out.
    sightCount = std::min(1 + picture.over.size(), most);
    while (sights.size() < sightCount) AddSight();
    for (size_t i = 1; i < sightCount; i++) ShowCamera(sights[i], picture.over[i - 1], aspect);
    FollowQuality();
    const bool isSoft = RenderQuality::Current().hasSoftShadows;
    // Softness is one of the numbers that ShowEnvironment sends, so a change of quality alone must
    // send them again.
    if (picture.environment != shown || isSoft != shownSoftly) {
        shownSoftly = isSoft;
        ShowEnvironment(picture.environment);
    }
    ShowBeam(picture.beam);
    if (places.size() < picture.models.size()) places.resize(picture.models.size());
    size_t count = 0;
    // Empty models take no place: of a full, an empty and a full one, the last gets places[1].
    for (const Model& model : picture.models)
        if (model.mesh && !model.mesh->IsEmpty()) {
            ShowModel(places[count], model);
            ShowTo(places[count++], picture, model.layer);
        }
    // The shown places are always the first ones without a gap, so this may stop at the first
    // hidden one. They keep their renderables for later pictures.
    for (; count < places.size() && places[count].shown; count++) {
        places[count].shown = false;
        scene->remove(places[count].entity);
    }
    soft.Show(picture.soft);
    // Comes after the models, so that the meshes of this frame already bear its number.
    if (frame % framesToKeepMesh == 0) ForgetUnusedMeshes();
}

// Meant to be called again until it answers false: what was sent before is found in the cache and
// skipped. The mesh that reaches the limit still goes out whole, so two of 30,000 vertices make
// 60,000, and a huge one can't block the rest.
bool SceneDrawer::SendAhead(const Picture& picture) {
    constexpr size_t most = 50'000;  // vertices of one frame
    size_t sent = 0;
    for (const Model& model : picture.models) {
        if (!model.mesh || model.mesh->IsEmpty() || meshes.contains(model.mesh->Version())) continue;
        sent += model.mesh->Vertices().size();
        Upload(*model.mesh);
        if (sent >= most) break;
    }
    return sent > 0;
}

void SceneDrawer::WarmUp(const ShaderVariant& variant, filament::Renderer& renderer) {
    // Static, so that the box keeps its version and isn't uploaded for each variant.
    static const Shape shape{.at = {0, 2, 0}};
    static const Mesh box({&shape, 1});
    const Material solid{.colour = {1, 1, 1}}, glass{.colour = {1, 1, 1, 0.5f}};
    Picture picture;
    picture.environment.shadows = variant.hasShadows;
    if (variant.material == ShaderMaterial::Soft) {
        picture.soft.SetCamera(picture.camera);
        picture.soft.AddFacing(shape.at, 1, 0, solid.colour, SoftLook::Puff, 0);
    } else if (variant.material != ShaderMaterial::Sky) {
        // Without something that casts a shadow, the others would be drawn as if there were none.
        picture.models.push_back({.mesh = &box, .materials = {&solid, 1}});
        if (variant.material == ShaderMaterial::Glass) picture.models.push_back({&box, {&glass, 1}});
        if (variant.material == ShaderMaterial::Scenery)
            picture.models.push_back({.mesh = &box, .castsShadow = false, .isScenery = true});
    }
    const filament::Viewport size = targetSize;
    // SetTarget overwrites targetSize, hence the copy above, which is put back at the end.
    SetTarget(target, {0, 0, 8, 8});
    Show(picture, 1);
    // Filament allows this only outside beginFrame and endFrame, and only for a view with a render
    // target.
    renderer.renderStandaloneView(sights[0].view);
    SetTarget(target, size);
}

// Call it after ShowModel, which makes the entity. With a model on layer 2, a main camera that
// sees only layer 0 and a first one over it that sees layer 2, the mask is 2.
void SceneDrawer::ShowTo(Place& place, const Picture& picture, int layer) {
    uint8_t seenBy = picture.camera.layers >> layer & 1;
    for (size_t i = 1; i < sightCount; i++) seenBy |= (picture.over[i - 1].layers >> layer & 1) << i;
    if (place.seenBy == seenBy) return;
    place.seenBy = seenBy;
    auto& renderables = engine.getRenderableManager();
    renderables.setLayerMask(renderables.getInstance(place.entity), 0xff, seenBy);
}

void SceneDrawer::ShowCamera(const Sight& sight, const Camera& camera, float aspect) {
    auto& eye = sight.view->getCamera();
    if (camera.orthographic > 0) {
        // The value is the full height of what is seen: 10 at an aspect of 2 reaches 5 up and down
        // and 10 to each side.
        const double up = camera.orthographic / 2, aside = up * aspect;
        eye.setProjection(filament::Camera::Projection::ORTHO, -aside, aside, -up, up, camera.nearest,
                          camera.farthest);
    } else {
        eye.setProjection(camera.fieldOfView, aspect, camera.nearest, camera.farthest);
    }
    const glm::mat4 place = camera.Place();
    // Filament's camera looks along its own -z, which is our forward once mirrored.
    eye.setModelMatrix(Mirrored(place));
}

void SceneDrawer::ShowModel(Place& place, const Model& model) {
    auto& renderables = engine.getRenderableManager();
    auto& transforms = engine.getTransformManager();
    const GpuMesh& mesh = Upload(*model.mesh);
    const mat4f transform = Mirrored(model.transform);
    const bool isNew = place.entity.isNull();
    // Shadow casting and the layer mask start out as the defaults in Place say; if the two
    // differed, the comparisons further on would skip changes that are needed. The box is replaced
    // together with the geometry below.
    if (isNew) {
        place.entity = utils::EntityManager::get().create();
        transforms.create(place.entity);
        RenderableManager::Builder(1)
            .geometry(0, RenderableManager::PrimitiveType::TRIANGLES, mesh.vertices, mesh.indices)
            .boundingBox({{0, 0, 0}, {1, 1, 1}})
            .receiveShadows(true)
            .castShadows(true)
            .build(engine, place.entity);
    }
    transforms.setTransform(transforms.getInstance(place.entity), transform);

    const auto renderable = renderables.getInstance(place.entity);
    if (place.mesh != model.mesh->Version()) {
        place.mesh = model.mesh->Version();
        renderables.setGeometryAt(renderable, 0, RenderableManager::PrimitiveType::TRIANGLES, mesh.vertices,
                                  mesh.indices, 0, mesh.indexCount);
        const glm::vec3 middle = (model.mesh->Min() + model.mesh->Max()) * 0.5f;
        // Half sizes must stay positive, so only the middle is mirrored: z from 1 to 3 has its
        // middle at 2 and half 1, and becomes -3 to -1.
        const glm::vec3 half = (model.mesh->Max() - model.mesh->Min()) * 0.5f;
        renderables.setAxisAlignedBoundingBox(renderable, {Mirrored(middle), {half.x, half.y, half.z}});
        // Most of what reaches that far is hidden, so it comes when all else is there.
        renderables.setPriority(renderable, half.x > widest ? lastThings : 4);
    }
    // Measured from the model's origin, not the middle of its mesh, and before mirroring on both
    // sides. A distance of 0 in the quality turns off all these shadows.
    const bool castsShadow =
        model.castsShadow && glm::distance(glm::vec3(model.transform[3]), cameraPosition) <
                                 RenderQuality::Current().shadowDistance;
    if (place.castsShadow != castsShadow) {
        place.castsShadow = castsShadow;
        renderables.setCastShadows(renderable, castsShadow);
    }
    // A new place must be painted even if its model has no materials: the two empty lists would be
    // equal, and it would never get a material instance.
    if (isNew || place.isScenery != model.isScenery || !std::ranges::equal(place.materials, model.materials))
        Paint(place, model);
    if (!place.shown) {
        place.shown = true;
        scene->addEntity(place.entity);
    }
}

void SceneDrawer::Paint(Place& place, const Model& model) {
    place.materials.assign(model.materials.begin(), model.materials.end());
    place.isScenery = model.isScenery;
    // Rust, too, is only in the costlier material, or all that never rusts would pay for it.
    const bool isSeeThrough = std::ranges::any_of(
        place.materials, [](const Material& material) { return material.colour.a < 1 || material.rust > 0; });
    // Glass wins over scenery, and one see-through or rusty material is enough to put the whole
    // model into it.
    const Look look = isSeeThrough ? Glass : model.isScenery ? Scenery : Solid;
    // A reference, so that a new instance stays in the place, to be used again when the look
    // returns. Places don't share instances, as each holds its own paints.
    MaterialInstance*& values = place.values[look];
    if (!values) values = materials[look]->createInstance();
    if (place.look != look) {
        place.look = look;
        auto& renderables = engine.getRenderableManager();
        renderables.setMaterialInstanceAt(renderables.getInstance(place.entity), 0, values);
    }

    float4 paints[Mesh::maxSlots], rims[Mesh::maxSlots], glows[Mesh::maxSlots];
    static const Material plain;
    // Fills every slot, so that no vertex can name one without values: with two materials, the
    // slots from the third on repeat the second.
    for (size_t slot = 0; slot < Mesh::maxSlots; slot++) {
        const Material& material =
            place.materials.empty() ? plain : place.materials[std::min(slot, place.materials.size() - 1)];
        paints[slot] = float4(Linear(material.colour), material.colour.a);
        rims[slot] = float4(Linear(material.rimColour.value_or(material.colour)), material.rust);
        const float3 light = Linear(material.glowColour.value_or(material.colour)) * material.glow;
        // Two values share one number: metal in whole steps, roughness in the fraction.
        glows[slot] = float4(light, std::round(material.metal * 100) + std::min(material.roughness, 0.999f));
    }
    values->setParameter("paints", paints, Mesh::maxSlots);
    values->setParameter("rims", rims, Mesh::maxSlots);
    values->setParameter("glows", glows, Mesh::maxSlots);
}

// The renderable goes before the instances it uses. The place still holds the old pointers
// afterwards, so it must be reset or dropped.
void SceneDrawer::Destroy(Place& place) {
    engine.destroy(place.entity);
    for (auto* values : place.values)
        if (values) engine.destroy(values);
}

// The answer stays valid while other meshes are added, since the map doesn't move its entries;
// only ForgetUnusedMeshes removes them.
const SceneDrawer::GpuMesh& SceneDrawer::Upload(const Mesh& mesh) {
    auto [found, isNew] = meshes.try_emplace(mesh.Version());
    GpuMesh& copy = found->second;
    // Stamped before the early return, as this is what keeps a mesh in use from being forgotten.
    copy.lastFrame = frame;
    if (!isNew) return copy;

    filament::backend::BufferDescriptor vertices = Room<GpuVertex>(mesh.Vertices().size());
    std::ranges::transform(mesh.Vertices(), static_cast<GpuVertex*>(vertices.buffer), Pack);
    // Backward, since mirroring turns the triangles over.
    filament::backend::BufferDescriptor indices = Room<uint32_t>(mesh.Indices().size());
    // Indices 0 1 2 3 4 5 become 5 4 3 2 1 0, which turns each triangle round and also reverses
    // their order.
    std::ranges::reverse_copy(mesh.Indices(), static_cast<uint32_t*>(indices.buffer));

    using Type = VertexBuffer::AttributeType;
    constexpr uint8_t stride = sizeof(GpuVertex);
    copy.vertices =
        VertexBuffer::Builder()
            .vertexCount(static_cast<uint32_t>(mesh.Vertices().size()))
            .bufferCount(1)
            .attribute(VertexAttribute::POSITION, 0, Type::FLOAT3, offsetof(GpuVertex, position), stride)
            .attribute(VertexAttribute::TANGENTS, 0, Type::SHORT4, offsetof(GpuVertex, frame), stride)
            .normalized(VertexAttribute::TANGENTS)
            .attribute(VertexAttribute::CUSTOM0, 0, Type::UBYTE4, offsetof(GpuVertex, slot), stride)
            .build(engine);
    copy.vertices->setBufferAt(engine, 0, std::move(vertices));
    copy.indexCount = static_cast<uint32_t>(mesh.Indices().size());
    copy.indices = IndexBuffer::Builder()
                       .indexCount(copy.indexCount)
                       .bufferType(IndexBuffer::IndexType::UINT)
                       .build(engine);
    copy.indices->setBuffer(engine, std::move(indices));
    // Must follow both copies above: from here on the card may hold the only one, so the mesh's
    // vertices and indices mustn't be read after it.
    copy.keeper = mesh.MoveToCard();
    return copy;
}

void SceneDrawer::ForgetUnusedMeshes() {
    std::erase_if(meshes, [&](auto& entry) {
        const GpuMesh& mesh = entry.second;
        // A mesh stays, however long unused, while its keeper lives, since it couldn't be uploaded
        // again.
        if (frame - mesh.lastFrame < framesToKeepMesh || !mesh.keeper.expired()) return false;
        for (Place& place : places)
            if (place.mesh == entry.first) {  // hidden, but still bound to the buffers
                Destroy(place);
                // The null entity makes ShowModel build this place anew.
                place = {};
            }
        engine.destroy(mesh.vertices);
        engine.destroy(mesh.indices);
        return true;
    });
}

void SceneDrawer::FollowQuality() {
    const auto resolution = static_cast<uint32_t>(RenderQuality::Current().shadowResolution);
    const auto cascades = static_cast<uint8_t>(RenderQuality::Current().shadowCascades);
    // Compares with the options last sent. The whole set is kept, as Filament replaces all of it
    // at once and the hints and biases from the constructor must go along.
    if (shadows.mapSize == resolution && shadows.shadowCascades == cascades) return;
    shadows.mapSize = resolution;
    shadows.shadowCascades = cascades;
    auto& lights = engine.getLightManager();
    lights.setShadowOptions(lights.getInstance(sunEntity), shadows);
}

/// It goes where Filament keeps its own fog, and no value may be negative but those of a colour.
void SceneDrawer::ShowBeam(const Beam& beam) {
    // Of the direction only the angle about the upright axis is sent. Adding pi moves it from -pi
    // to pi up to 0 to 2 pi; a beam along x gives 1.5 pi. The position goes into the colour, as it
    // may be negative.
    const float3 from = Mirrored(beam.from), forward = Mirrored(beam.forward);
    for (const Sight& sight : sights)
        sight.view->setFogOptions({.distance = std::atan2(forward.x, forward.z) + glm::pi<float>(),
                                   .maximumOpacity = beam.strength,
                                   .color = from});
}

/// Filament's own ambient light and fog are not used: its nine numbers carry ours to the materials, which
/// read them by the names in materials/light.inc.
void SceneDrawer::ShowEnvironment(const Environment& environment) {
    shown = environment;
    // The direction mustn't be zero, or normalizing it would divide by zero.
    const float3 towardsSun = -normalize(Mirrored(environment.sunDirection));
    auto& lights = engine.getLightManager();
    lights.setDirection(lights.getInstance(sunEntity), -towardsSun);
    lights.setShadowCaster(lights.getInstance(sunEntity), environment.shadows);

    // The order is a contract with the materials. The alpha of the clouds travels apart from their
    // colour, because Linear drops it.
    const float3 values[9] = {Linear(environment.skyTop),
                              Linear(environment.horizon),
                              Linear(environment.ground),
                              Linear(environment.fogColour),
                              Linear(environment.sunColour) * environment.sunStrength,
                              towardsSun,
                              {environment.exposure, environment.fogStart, environment.fogDensity},
                              {environment.ambientStrength, environment.clouds.a, shownSoftly ? 1.0f : 0.0f},
                              Linear(environment.clouds)};
    IndirectLight* light = IndirectLight::Builder().irradiance(3, values).build(engine);
    // The scene gets the new light before the old one is destroyed, so it never points to one that
    // is gone.
    scene->setIndirectLight(light);
    if (ambient) engine.destroy(ambient);
    ambient = light;
}
