using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Whoever watches a station of the scene for a few minutes sees its rule.</summary>
public class RulesSceneTest
{
    const int Seconds = 240, FramesPerSecond = 50;

    readonly Host host = new() { Random = new Random(3) };

    /// <summary>A car, and the one for which it waits.</summary>
    readonly record struct Waiting(Vector3 Place, Vector3 Forward, Vector3 OtherForward, ObstacleType Reason);

    static readonly (string Sign, Func<Scene, Func<bool>> Watch)[] stations =
    [
        ("Give way to the right", scene => Sees(At(scene, "Give way to the right"), w => w.Reason == ObstacleType.Intersect_5_PriorityToRight
            && Vector3.Cross(w.Forward, w.OtherForward).Y < -0.7f)),
        ("Priority road", scene =>
        {
            var sideWaits = Sees(At(scene, "Priority road"), w => GivesWay(w) && MathF.Abs(w.Forward.Z) > 0.9f && MathF.Abs(w.OtherForward.X) > 0.9f);
            var roadWaits = Sees(At(scene, "Priority road"), w => GivesWay(w) && MathF.Abs(w.Forward.X) > 0.9f && MathF.Abs(w.OtherForward.Z) > 0.9f);
            return () => sideWaits() & !roadWaits();
        }),
        ("Pass who is slow", scene =>
        {
            var van = All<SpecialCar>(scene).First();
            return Passes(() => DefaultWorldUtils.EntityManager.TryRead(van.Car, out LocalTransform place) ? (place.Position, place.Forward) : null);
        }),
        ("Drive round what stands", scene =>
        {
            var wreck = All<HybridEntityRuntimeAuthoring>(scene).First(o => o.Object.Name == "Broken-down car").Transform;
            return Passes(() => (wreck.Position, wreck.Forward));
        }),
    ];

    [Fact]
    public void Every_station_shows_its_rule()
    {
        Scene loaded = null!;
        host.Load("Rules", scene =>
        {
            loaded = scene;
            RulesScene.Fill(scene);
        });
        var open = stations.ToDictionary(station => station.Sign, station => station.Watch(loaded));
        var shown = open.Keys.ToDictionary(sign => sign, _ => false);
        for (int frame = 0; frame < Seconds * FramesPerSecond && shown.ContainsValue(false); frame++)
        {
            host.Step(1f / FramesPerSecond);
            foreach (var (sign, watch) in open) shown[sign] = watch();
        }
        Assert.Equal([], host.LogLines.Errors);
        Assert.Equal([], shown.Where(station => !station.Value).Select(station => station.Key));
    }

    static Vector3 At(Scene scene, string sign) => All<WorldText>(scene).First(text => text.Text == sign).Transform.Position;

    static IEnumerable<T> All<T>(Scene scene) where T : Component => scene.Roots.SelectMany(root => root.GetInChildren<T>());

    static bool GivesWay(Waiting waiting) => (waiting.Reason & (ObstacleType.Intersect_3_OtherHasPriority | ObstacleType.Intersect_6_OtherHasPriority_Outside)) != 0;

    /// <summary>Whether any car has done so near the sign by now.</summary>
    static Func<bool> Sees(Vector3 sign, Func<Waiting, bool> isMeant)
    {
        bool seen = false;
        return () => seen = seen || WaitingNear(sign).Any(isMeant);
    }

    static IEnumerable<Waiting> WaitingNear(Vector3 sign)
    {
        var entities = DefaultWorldUtils.EntityManager;
        foreach (Entity car in entities.Query().All<TrafficTag, TrafficObstacleComponent, LocalTransform>().ToArray())
        {
            var place = entities.Read<LocalTransform>(car);
            var obstacle = entities.Read<TrafficObstacleComponent>(car);
            if (Vector3.Distance(place.Position, sign) < 50 && entities.TryRead(obstacle.ObstacleEntity, out LocalTransform other))
                yield return new(place.Position, place.Forward, other.Forward, obstacle.ObstacleType);
        }
    }

    /// <summary>Whether two cars by now were close behind it, and then ahead of it.</summary>
    static Func<bool> Passes(Func<(Vector3 Place, Vector3 Forward)?> obstacle)
    {
        HashSet<Entity> behind = [], passed = [];
        return () =>
        {
            if (obstacle() is not var (place, forward)) return false;
            var entities = DefaultWorldUtils.EntityManager;
            foreach (Entity car in entities.Query().All<TrafficTag, LocalTransform>().ToArray())
            {
                var at = entities.Read<LocalTransform>(car);
                float ahead = Vector3.Dot(at.Position - place, forward);
                if (Vector3.Distance(at.Position, place) > 20 || Vector3.Dot(at.Forward, forward) < 0.7f) continue;
                if (ahead < -5) behind.Add(car);
                if (ahead > 5 && behind.Contains(car)) passed.Add(car);
            }
            return passed.Count >= 2;
        };
    }
}
