using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Xunit;

namespace Streethaul.Tests.Sim;

public class TrackersTest
{
    [Fact]
    public void A_siren_stays_on_the_roof_of_its_car_until_the_car_is_removed()
    {
        using var world = DefaultWorldHolder.Create();
        var entities = world.Entities;
        var car = entities.Create(ComponentType.Of<LocalTransform>(), ComponentType.Of<LocalToWorld>());
        entities.Write<LocalTransform>(car) = LocalTransform.At(
            new Vector3(10, 0, 0),
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2),
            3);
        var siren = entities.Create(ComponentType.Of<LocalTransform>());
        PoolEntityUtils.AddPoolComponents(entities, siren);
        entities.Add(siren, new EntityTrackerComponent { LinkedEntity = car, HasOffset = true, Offset = new Vector3(0, 2, 1) });

        world.Update(0.02f);
        var distance = Vector3.Distance(entities.Read<LocalTransform>(siren).Position, new Vector3(11, 2, 0));
        Assert.InRange(distance, 0, 0.001f);
        Assert.False(entities.IsEnabled<PooledEventTag>(siren));

        entities.Destroy(car);
        world.Update(0.02f);
        Assert.True(entities.IsEnabled<PooledEventTag>(siren));
    }

    [Fact]
    public void A_scene_object_that_tracks_the_player_moves_with_him()
    {
        using var host = new Host();
        using var baking = new SceneBaking(typeof(PlayerTrackerAuthoring).Assembly);
        SceneObject lamp = null!, player = null!;
        host.Load("Street", scene =>
        {
            lamp = scene.Create("Lamp").Add<PlayerTrackerAuthoring>().Object;
            baking.Bake(lamp);
            player = scene.Create("Player").Add<CopyTransformFromSceneObjectAuthoring>().Object;
            player.Add<HybridEntityRuntimeAuthoring>(h => h.AddHybridComponent<PlayerNpcHybridComponent>());
        });
        DefaultWorldUtils.EntityManager.CopyFrom(baking.Finish());
        player.Transform.Position = new(3, 0, 40);
        for (var frame = 0; frame < 3; frame++)
            host.Step(0.02f);
        Assert.Equal(new(3, 0, 40), lamp.Transform.Position);
    }
}
