/*
 * Checks that scene objects and the entities paired with them stay in step: creation, transforms
 * in both directions, pooling, removal and the change of worlds. Each test builds its own host,
 * loads a scene with authoring components, adds the systems it needs that the scene does not
 * bring, and advances time. It then compares the entity's components with the scene object.
 * DefaultWorldUtils gives the current world, so a manager or entity taken from it must be fetched
 * again once that world is replaced.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class HybridEntityTest
{
    [Fact]
    public void A_scene_object_that_is_deactivated_loses_its_entity_and_gets_a_new_one_when_it_is_active_again()
    {
        using var host = new Host();
        HybridEntityRuntimeAuthoring truck = null!;
        host.Load("Road", s =>
        {
            // The parent at z = 10 separates world from local coordinates. Placed at (3, 0, 40),
            // the truck has a local z of 30, which would show up if the wrong one were copied.
            var o = s.Create("truck", s.Create("fleet"));
            o.Transform.Parent!.Position = new Vector3(0, 0, 10);
            o.Add<CopyTransformFromSceneObjectAuthoring>();
            truck = o.Add<HybridEntityRuntimeAuthoring>();
            // Marks the truck as having an owner, which decides what happens to the scene object
            // when its entity is destroyed.
            truck.CustomDispose = true;
        });
        var entities = DefaultWorldUtils.EntityManager;
        var first = truck.Entity;
        truck.Transform.Position = new Vector3(3, 0, 40);
        host.Step(0.02f);
        Assert.Equal(new Vector3(3, 0, 40), entities.Read<LocalToWorld>(first).Position);

        truck.Object.SetActive(false);
        Assert.False(entities.Exists(first));
        truck.Object.SetActive(true);
        var second = truck.Entity;
        // Read before the next step, so the new entity must get the position of the scene object
        // when it is created and not from a later copy.
        Assert.Equal(new Vector3(3, 0, 40), entities.Read<LocalTransform>(second).Position);

        // When the entity is destroyed, a scene object with an owner must stay active: its owner is only notified.
        var asked = 0;
        RuntimeHybridEntityService.Instance!.OnDisposeRequested += _ => asked++;
        // This is a request that takes effect during the next step, so the checks come after it.
        PoolEntityUtils.DestroyEntity(entities, second);
        host.Step(0.02f);
        Assert.False(entities.Exists(second) || truck.HasEntity);
        Assert.True(truck.Object.IsActiveInHierarchy);
        Assert.Equal(1, asked);
        Assert.Empty(host.LogLines.Errors);
    }

    /// <summary>The vehicle registers before its doors, and used to list null entities for them.</summary>
    [Fact]
    public void A_vehicle_that_registers_itself_knows_its_doors_and_they_know_it()
    {
        using var host = new Host();
        SceneObject bus = null!;
        host.Load("Road", s =>
        {
            s.Create("city").Add<RuntimeHybridEntityService>();
            bus = s.Create("bus");
            bus.Add<HybridEntityRuntimeAuthoring>();
            bus.Add<CarCapacityRuntimeAuthoring>(static seats => seats.CreateEntries(2));
        });
        // The first round checks the entities from loading and the second those made after
        // reactivation. All handles are therefore read anew inside the loop.
        for (var i = 0; i < 2; i++)
        {
            host.Step(0.02f);
            var entities = DefaultWorldUtils.EntityManager;
            var vehicle = bus.Get<HybridEntityRuntimeAuthoring>()!.RelatedEntity;
            var doors = bus.GetInChildren<VehicleEntryRuntimeAuthoring>()
                .Select(static door => door.Get<HybridEntityRuntimeAuthoring>()!.RelatedEntity).ToArray();
            var listed = entities.Buffer<VehicleEntryElement>(vehicle).AsSpan().ToArray().Select(static door => door.EntryPointEntity);
            // The order counts as well: the vehicle's list must match the order of the door
            // objects.
            Assert.Equal(doors, listed);
            Assert.All(doors, door => Assert.Equal(vehicle, entities.Read<VehicleLinkComponent>(door).LinkedVehicle));
            // Two door nodes must exist in the second round too. If the old ones had outlived the
            // deactivation, there would be four.
            Assert.Equal(2, entities.Query().All<NodeSettingsComponent>().Count);

            // Back from its pool, it gets new entities.
            bus.SetActive(false);
            bus.SetActive(true);
        }
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void Cars_see_a_character_that_was_placed_in_the_scene_until_the_city_is_unloaded()
    {
        using var host = new Host();
        HybridEntityRuntimeAuthoring guard = null!;
        EntityWorldService worlds = null!;
        host.Load("Road", s =>
        {
            worlds = s.Create("city").Add<EntityWorldService>();
            var o = s.Create("guard");
            o.Transform.Position = new Vector3(3, 0, 40);
            guard = o.Add<HybridEntityRuntimeAuthoring>(h =>
            {
                h.AddHybridComponent<StaticTransformHybridComponent>();
                h.AddHybridComponent<NpcHybridComponent>();
            });
        });
        var world = host.EntityWorld!;
        // The hash map is filled if this config asks for it, so it is added before the first step.
        world.Entities.Add(world.Entities.Create(), new NpcCommonConfigReference { Config = new NpcCommonConfig { HashEnabled = true } });
        DefaultWorldUtils.DefaultWorld.CreateAndAddSystemUnmanaged<NpcHashMapSystem>();
        host.Step(0.02f);
        var people = world.Entities.Singleton<NpcHashMapSystem.Singleton>().NpcMultiHashMap;
        var found = new List<(Entity, bool)>();
        foreach (ref readonly var person in people[NpcHashMapSystem.KeyOf(new Vector3(3, 0, 40))])
            found.Add((person.Entity, person.IsObstacle));
        // One entry is expected in the cell, so the character must not be added twice, and it has
        // to be flagged as an obstacle.
        Assert.Equal([(guard.Entity, true)], found);

        // The guard loses its entity with the world although its object stays active. Switching
        // the object off and on then gives it one in the new world, which is why the manager is
        // fetched again below instead of using the disposed world.
        worlds.DisposeWorld();
        Assert.False(guard.HasEntity);
        guard.Object.SetActive(false);
        guard.Object.SetActive(true);
        Assert.True(DefaultWorldUtils.EntityManager.Has<NpcTag>(guard.Entity));
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void A_city_ends_with_its_scene_and_neither_with_the_menu_beside_it_nor_with_objects_that_stay()
    {
        using var host = new Host();
        HybridEntityRuntimeAuthoring guest = null!;
        host.Load("Stays", s => guest = s.Create("guest").Add<HybridEntityRuntimeAuthoring>());
        var menu = host.Load("Menu", static s => s.Create("services").Add<EntityWorldService>(), additive: true);
        // Menu and city both have an EntityWorldService, but the city alone has the bootstrap.
        // Unloading the menu must keep the world, and unloading the city must replace it.
        var city = host.Load("City", static s =>
        {
            s.Create("services").Add<EntityWorldService>();
            s.Create("start").Add<SimulationBootstrap>();
        }, additive: true);
        var world = host.EntityWorld;
        host.Step(0.02f);
        host.Unload(menu);
        Assert.Same(world, host.EntityWorld);
        host.Load("Menu", additive: true);
        host.Unload(city);
        Assert.NotSame(world, host.EntityWorld);

        // The guest must not take one of the next city's entities for its own.
        var entities = DefaultWorldHolder.Of(host).Entities;
        // A new world may hand out the same handles as the old one. With 20 entities in place, a
        // guest that still held its old handle would probably destroy one of them when it is
        // deactivated.
        Entity[] others = [.. Enumerable.Range(0, 20).Select(_ => entities.Create())];
        guest.Object.SetActive(false);
        Assert.All(others, other => Assert.True(entities.Exists(other)));
        guest.Object.SetActive(true);
        Assert.True(entities.Has<PoolableTag>(guest.Entity));
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void Traffic_sees_a_lorry_of_the_scene_and_moves_its_trailer()
    {
        using var host = new Host();
        HybridEntityRuntimeAuthoring lorry = null!;
        RuntimeEntityAuthoring trailer = null!;
        host.Load("Road", s =>
        {
            var o = s.Create("lorry");
            o.Add<Animator>(static a => a.Enabled = false); // it has nothing to play
            o.Add<BoundsRuntimeAuthoring>();
            o.Add<TrafficCarRuntimeAuthoring>();
            o.Add<CarModelRuntimeAuthoring>(car => car.CarModel = 3);
            lorry = o.Add<HybridEntityRuntimeAuthoring>(h =>
            {
                // The lorry gets its parts as hybrid components of the authoring object, whereas
                // the trailer below uses separate scene components. The directions differ too: the
                // lorry's entity follows its scene object, and the trailer's scene object follows
                // its entity.
                h.AddHybridComponent<CopyTransformFromSceneObjectHybridComponent>();
                h.AddHybridComponent<AnimatorHybridComponent>();
            });
            trailer = s.Create("trailer").Add<CopyTransformToSceneObjectAuthoring>().Object.Add<RuntimeEntityAuthoring>();
        });
        var entities = DefaultWorldUtils.EntityManager;
        entities.Add(entities.Create(), new TrafficSpawnerConfigBlobReference { Reference = new() });
        DefaultWorldUtils.DefaultWorld.CreateAndAddSystemUnmanaged<CarHashMapSystem>();
        var place = new Vector3(3, 0, 40);
        lorry.Transform.Position = place;
        host.Step(0.02f);
        var found = new List<(Entity, int)>();
        // Looking in the cell of the new place also proves that the move reached the entity before
        // the map was filled in the same step.
        foreach (ref readonly var car in entities.Singleton<CarHashMapSystem.Singleton>().CarHashMap![CarHashMapSystem.KeyOf(place)])
            found.Add((car.Entity, car.CarModel));
        Assert.Equal([(lorry.Entity, 3)], found);
        Assert.Same(lorry.Get<Animator>(), entities.Read<AnimatorRef>(lorry.Entity).Value);

        // The entity is moved to z = 31 and the scene object is left alone, so a match can only
        // come from copying the entity's transform.
        entities.Write<LocalTransform>(trailer.Entity).Position = place - new Vector3(0, 0, 9);
        for (var i = 0; i < 2; i++)
            host.Step(0.02f);
        Assert.Equal(place - new Vector3(0, 0, 9), trailer.Transform.Position);
        Assert.Empty(host.LogLines.Errors);
    }

    /// <summary>The size must be measured along the car, not along the axes of the world.</summary>
    [Fact]
    public void Traffic_sees_a_car_with_its_visible_size_and_the_speed_of_its_body()
    {
        using var host = new Host();
        // The box runs from (-1, 0, -2) to (1, 1.5, 3), so its extents are (1, 0.75, 2.5) and its
        // centre is (0, 0.75, 0.5). The body sits 0.5 above the car's origin, which raises the
        // centre to 1.25.
        var mesh = new Mesh { Positions = [new(-1, 0, -2), new(1, 1.5f, 3), new(0, 0, 0)], Triangles = [0, 1, 2] };
        mesh.RecalculateBounds();
        HybridEntityRuntimeAuthoring car = null!;
        host.Load("Road", s =>
        {
            s.Create("Eye").Add<Camera>();
            var o = s.Create("car");
            // The turn of 30 degrees exposes measuring along the world axes: half the width would
            // then be 1 * 0.866 + 2.5 * 0.5, about 2.12, instead of 1.
            o.Transform.Place(new(40, 0, 7), Rotations.Yaw(30));
            s.Create("body", o).Add<MeshRenderer>(r => r.Mesh = mesh).Object.Transform.LocalPosition = new(0, 0.5f, 0);
            o.Add<Body>();
            o.Add<BoundsRuntimeAuthoring>(b => b.drawBounds = true);
            o.Add<VelocityRuntimeAuthoring>();
            car = o.Add<HybridEntityRuntimeAuthoring>();
        });
        DebugDraw.IsOn = true;
        host.Step(0.02f);
        var entities = DefaultWorldUtils.EntityManager;
        var box = entities.Read<BoundsComponent>(car.Entity);
        Assert.Equal(0, Vector3.Distance(new(1, 0.75f, 2.5f), box.Extents), 1e-3f);
        Assert.Equal(0, Vector3.Distance(new(0, 1.25f, 0.5f), box.Center), 1e-3f);
        Assert.Same(car.Get<Body>(), entities.Read<RigidBodyRef>(car.Entity).Value);

        Vector3[] drawn = [.. new PictureTaker().Take(host).Lines.Select(vertex => vertex.Position)];
        // A box has 12 edges with two vertices each.
        Assert.Equal(2 * 12, drawn.Length);
        // Centre plus extents gives the corner (1, 2, 3) in the car's space. Converted to world
        // space, it shows that the drawn box turns with the car.
        Assert.Contains(drawn, corner => Vector3.Distance(car.Transform.ToWorld(new(1, 2, 3)), corner) < 1e-3f);
    }

    /// <summary>If the scene object is only assigned after the entity was created, the entity has to be created again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_entity_can_move_a_scene_object_that_was_assigned_to_it(bool isLate)
    {
        using var host = new Host();
        RuntimeEntityAuthoring guide = null!;
        SceneObject lamp = null!;
        host.Load("Road", s =>
        {
            lamp = s.Create("lamp");
            guide = s.Create("guide").Add<RuntimeEntityAuthoring>();
            if (!isLate)
                Name();
        });
        host.Step(0.02f);
        if (isLate)
        {
            var old = guide.Entity;
            Name();
            // The tracker was added after the entity had been made, so the entity is rebuilt to
            // take it in. The old handle is invalid afterwards, and guide.Entity has to be read
            // again.
            guide.ReinitEntity();
            host.Step(0.02f);
            Assert.False(DefaultWorldUtils.EntityManager.Exists(old));
        }
        DefaultWorldUtils.EntityManager.Write<LocalTransform>(guide.Entity).Position = new Vector3(3, 0, 40);
        for (var i = 0; i < 3; i++)
            host.Step(0.02f);
        Assert.Equal(new Vector3(3, 0, 40), lamp.Transform.Position);

        // Uses guide and lamp, so it must not be called before the load callback has assigned
        // both.
        void Name() => guide.Object.Add<EntityHybridTrackerRuntimeAuthoring>(t => t.objectToTrack = lamp);
    }

    [Fact]
    public void Entities_are_removed_on_request_and_their_scene_objects_with_them()
    {
        using var host = new Host();
        var scene = host.Load("Road", _ => { });
        DefaultWorldUtils.DefaultWorld.CreateAndAddSystemUnmanaged<PoolEntitySystem>();
        DefaultWorldUtils.DefaultWorld.CreateAndAddSystemUnmanaged<PoolHybridEntitySystem>();
        var entities = DefaultWorldUtils.EntityManager;
        // The four cover one case each: a pure entity removed on request, a hybrid one removed by
        // culling, a hybrid one that nobody touches, and a linked one whose request neither of the
        // two pool systems carries out.
        var asked = Make(EntityWorldType.PureEntity);
        var culled = Make(EntityWorldType.HybridEntity);
        var kept = Make(EntityWorldType.HybridEntity);
        var strange = Make(EntityWorldType.LinkedHybridEntity);
        var body = scene.Create("car");
        HybridEntityUtils.AddAuthoringComponents(entities, culled);
        // Links the scene object to the entity, so that removing the entity takes the object
        // along. The authoring components have to be added first.
        HybridEntityUtils.SetEntity(entities, body, culled, enableComponent: true);

        PoolEntityUtils.DestroyEntity(entities, asked);
        PoolEntityUtils.DestroyEntity(entities, strange);
        entities.SetEnabled<CulledEventTag>(culled, true);
        // The request has been made, but the entity lives on until the pool systems run in the
        // next step.
        Assert.True(entities.Exists(asked));
        host.Step(0.02f);

        Assert.Equal([false, false, true, true], new[] { asked, culled, kept, strange }.Select(entities.Exists));
        Assert.True(body.IsDestroyed); // it is not pooled, so it is destroyed

        Entity Make(EntityWorldType type)
        {
            var entity = entities.Create(ComponentType.Of<CulledEventTag>());
            // Switched off explicitly, because an enabled tag counts as a request for removal and
            // would take kept along as well.
            entities.SetEnabled<CulledEventTag>(entity, false);
            PoolEntityUtils.AddPoolComponents(entities, entity, type);
            return entity;
        }
    }

    [Fact]
    public void An_adapter_follows_its_entity_without_flickering()
    {
        using var host = new Host();
        HybridEntityAdapter adapter = null!;
        host.Load("Road", s => adapter = s.Create("car").Add<HybridEntityAdapter>());
        DefaultWorldUtils.DefaultWorld.CreateAndAddSystemManaged<HybridEntityAdapterSyncSystem>();
        var entities = DefaultWorldUtils.EntityManager;
        var car = entities.Create();
        // The link is needed both ways: the sync system finds the adapter through this component,
        // and Initialize tells the adapter which entity it belongs to.
        entities.Add(car, new HybridEntityAdapterRef { Value = adapter });
        entities.Add<CullStateComponent>(car);
        // Starting from Uninitialized makes the first real state a change, so it is reported.
        adapter.Initialize(car, CullState.Uninitialized);
        var seen = new List<CullState>();
        adapter.OnCullStateChanged += seen.Add;

        // The entity comes into view, leaves it for a moment, and returns. Later it leaves the view for longer than the adapter waits
        // between two changes.
        Show(CullState.InViewOfCamera, 0.04f);
        // These 0.04 seconds are shorter than the adapter's wait, and the entity is back in view
        // before it ends. The detour is therefore dropped altogether and not reported late.
        Show(CullState.CloseToCamera, 0.04f);
        Show(CullState.InViewOfCamera, 0.04f);
        Assert.Equal([CullState.InViewOfCamera], seen);
        // The same state now lasts 0.3 seconds, which outlives the wait, so the change gets
        // through.
        Show(CullState.CloseToCamera, 0.3f);
        Assert.Equal([CullState.InViewOfCamera, CullState.CloseToCamera], seen);

        void Show(CullState state, float seconds)
        {
            // The state is set by hand in place of a culling system, which gives the test exact
            // control over how long it lasts.
            entities.Write<CullStateComponent>(car).State = state;
            host.StepFor(seconds);
        }
    }
}
