/*
 * Runs a train and a tram through simulated towns and judges them by measures gathered over the
 * whole run. Both tests load a scene, step the host, skip the time before the carriages are
 * complete, then add up the cab's travel and keep the largest deviation seen. The ranges are
 * asserted only after the loop. Carriages are linked through TrainComponent.NextEntity, which
 * leads from a wagon to the carriage ahead, and PlaceOf gives the positions from which gaps and
 * distances are taken.
 */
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
        // 7500 steps of 0.02 s make 150 s of simulated time.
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
            // The zero vector stands for "no earlier place", so the first sample adds no distance.
            if (last != default)
                driven += Vector3.Distance(last, PlaceOf(cab));
            last = PlaceOf(cab);
            // Has to run before speed is overwritten below. A drop from 10 to 9.8 m/s within a
            // step gives 0.2 / 0.02 = 10 m/s²; speeding up gives a negative value, which the
            // maximum ignores.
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
                // A carriage with nothing ahead has no gap to measure. The absolute value catches
                // carriages that bunch up as well as those that drift apart.
                if (Entities.Read<TrainComponent>(carriage).NextEntity is var ahead && ahead != Entity.Null)
                    worstGap = MathF.Max(worstGap, MathF.Abs(Vector3.Distance(PlaceOf(carriage), PlaceOf(ahead)) - RailModels.TrainLength));
            }
        }
        // The lower bounds keep the test from passing on a train that never drove, stopped or
        // braked. 1000 m in 150 s is a mean of about 6.7 m/s, stops included.
        Assert.InRange(driven, 1000, 2200);
        Assert.InRange(standing, 6, 60);
        Assert.InRange(beyondStop, 0, 6); // the platform ends there
        Assert.InRange(hardestBraking, 1, 21); // m/s²
        Assert.InRange(farthestOff, 0, 0.15f);
        Assert.InRange(worstGap, 0, 0.7f);
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>
    /// The player circles the town, so the tram comes to the end of the loaded roads, and roads are unloaded between its carriages.
    /// </summary>
    [Theory, InlineData(5), InlineData(7)]
    public void A_tram_keeps_its_wagon_where_roads_are_loaded_only_round_the_player(int seed)
    {
        // Hides the field of the same name, so the seed of the case drives this run.
        using var host = new Host { Random = new Random(seed), IsRepeatable = true };
        host.Load("sections", static scene =>
        {
            TownScene.AddCamera(scene);
            var town = TransitScene.Build(scene, hasSceneObjects: false);
            town.Roads.Object.Add<RoadSceneAuthoring>();
            town.Roads.Object.Add<RoadStreamingConfigAuthoring>(static roads =>
            {
                roads.distanceForStreamingIn = 150;
                roads.distanceForStreamingOut = 170;
            });
            var player = scene.Create("Player");
            // A rectangle of 312 m by 150 m. From any corner, two of the others are more than 170
            // m away, so the roads near the player change as he goes round.
            Vector3[] corners = [new(500, 0, 500), new(500, 0, 650), new(812, 0, 650), new(812, 0, 500)];
            player.Transform.Position = corners[0];
            player.Add<RoundTrip>(trip => trip.course.AddRange(corners));
            var reach = new CityReach(Visible: 400, Farthest: 500, Cars: 10, CarsAtOnce: 2);
            TownCity.Add(town, player, reach, type: EntityType.PureEntityNoPhysics);
        });
        var wagons = Entities.Query().All<TrafficWagonComponent, TrainComponent>();
        float driven = 0, worstGap = 0;
        Vector3 last = default;
        for (var second = 0; second < 400; second++)
        {
            host.StepFor(1);
            if (second < 5)
                continue; // the tram isn't complete yet
            // Fails as soon as the wagon is missing or there is a second one, so this is checked
            // every second and not only at the end.
            var wagon = Assert.Single(wagons.ToArray());
            var cab = PlaceOf(Entities.Read<TrainComponent>(wagon).NextEntity);
            if (last != default)
                driven += Vector3.Distance(last, cab);
            last = cab;
            worstGap = MathF.Max(worstGap, MathF.Abs(Vector3.Distance(PlaceOf(wagon), cab) - RailModels.TramLength));
        }
        Assert.InRange(driven, 800, 4000);
        Assert.InRange(worstGap, 0, 0.7f);
    }

    static Vector3 PlaceOf(Entity entity) => Entities.Read<LocalTransform>(entity).Position;

    static float DistanceToRail(Entity carriage)
    {
        var place = PlaceOf(carriage);
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var path = Entities.Read<TrafficPathComponent>(carriage).CurrentGlobalPathIndex;
        // Near a joint the closest rail can belong to a neighbouring path, so connected paths
        // count too. The carriage's own path is in the list, so Min never meets an empty sequence.
        return new[] { path }
            .Concat(graph.GetConnectedByPaths(path).ToArray())
            .Min(rail => Vector3.Distance(place, graph.GetClosestPoint(rail, place)));
    }
}
