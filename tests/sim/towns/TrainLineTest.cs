using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class TrainLineTest
{
    readonly Host host = new() { Random = new Random(1), IsRepeatable = true };

    static EntityManager Entities => DefaultWorldUtils.EntityManager;

    [Theory]
    [InlineData(EntityType.PureEntityNoPhysics)]
    [InlineData(EntityType.PureEntityCustomPhysics)]
    [InlineData(EntityType.HybridEntityScenePhysics)]
    public void A_train_circles_the_town_on_its_rails_and_waits_at_the_platform(EntityType type)
    {
        host.Load("transit", scene => TransitScene.Fill(scene, type));
        var trains = Entities.Query().All<TrainParentTag, DynamicBuffer<TrafficWagonElement>>();
        float standing = 0, driven = 0, farthestOff = 0, worstGap = 0, speed = 0, hardestBraking = 0, beyondStop = 0;
        Vector3 last = default;
        for (var frame = 0; frame < 50 * 150; frame++)
        {
            host.Step(0.02f);
            // Only the train has two wagons: the tram on the same rails has one.
            var cab = trains.ToArray().SingleOrDefault(train => Entities.Buffer<TrafficWagonElement>(train).Length == 2);
            if (cab == Entity.Null)
                continue;
            Entity[] train = [cab, .. Entities.Buffer<TrafficWagonElement>(cab).AsSpan().ToArray().Select(wagon => wagon.Entity)];
            if (Entities.IsEnabled<TrainWagonInitTag>(cab) || Entities.IsEnabled<TrainWagonSceneInitTag>(cab))
                continue; // its wagons are not created yet
            if (last != default)
                driven += Vector3.Distance(last, PlaceOf(cab));
            last = PlaceOf(cab);
            hardestBraking = MathF.Max(hardestBraking, (speed - Entities.Read<SpeedComponent>(cab).Value) / 0.02f);
            speed = Entities.Read<SpeedComponent>(cab).Value;
            if (Entities.Has<TrafficPublicIdleComponent>(cab) && Entities.Read<SpeedComponent>(cab).Value == 0)
            {
                standing += 0.02f;
                var stop = Entities.Read<TrafficNodeLinkedComponent>(cab).LinkedPlace;
                beyondStop = MathF.Max(beyondStop, Vector3.Distance(PlaceOf(cab), Entities.Read<LocalToWorld>(stop).Position));
            }
            foreach (var carriage in train)
            {
                farthestOff = MathF.Max(farthestOff, DistanceToRail(carriage));
                if (Entities.Read<TrainComponent>(carriage).NextEntity is var ahead && ahead != Entity.Null)
                    worstGap = MathF.Max(worstGap, MathF.Abs(Vector3.Distance(PlaceOf(carriage), PlaceOf(ahead)) - RailModels.TrainLength));
            }
        }
        Assert.InRange(driven, 1000, 2200);
        Assert.InRange(standing, 6, 60);
        Assert.InRange(beyondStop, 0, 6); // the platform ends there
        Assert.InRange(hardestBraking, 1, 21); // m/s²
        Assert.InRange(farthestOff, 0, 0.15f);
        Assert.InRange(worstGap, 0, 0.7f);
        Assert.Equal([], host.LogLines.Errors);
    }

    static Vector3 PlaceOf(Entity entity) => Entities.Read<LocalTransform>(entity).Position;

    static float DistanceToRail(Entity carriage)
    {
        var place = PlaceOf(carriage);
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var path = Entities.Read<TrafficPathComponent>(carriage).CurrentGlobalPathIndex;
        return new[] { path }
            .Concat(graph.GetConnectedByPaths(path).ToArray())
            .Min(rail => Vector3.Distance(place, graph.GetClosestPoint(rail, place)));
    }
}
