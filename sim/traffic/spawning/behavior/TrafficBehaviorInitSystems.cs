namespace Streethaul.Sim.Traffic;

// These systems choose a new driver's temperament once.

/// <summary>Picks a kind of driver at random by its weight, and the driver's rates from the kind's ranges.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficBehaviorInitSystem : SimpleSystemBase
{
    static readonly TrafficBehaviorConfig none = new()
    {
        TailgateRate = Vector2.Zero,
        SpeedingRate = Vector2.Zero,
        ApproachDistanceRate = Vector2.Zero,
        ApproachDistanceRateSoft = Vector2.Zero
    };

    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query().All<TrafficBehaviorInitTag>().Present<TrafficBehaviorComponent>().Absent<TrafficCustomBehaviorComponent>();
        RunsOnlyWith(cars);
        RunsOnlyWith<TrafficBehaviorConfigReference>();
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<TrafficBehaviorConfigReference>().Config;
        foreach (var chunk in cars)
            foreach (var i in chunk)
            {
                var random = VantrelMathematicsExtension.GetRandomGen((float)World.Time.ElapsedTime, chunk.Entities[i]);
                BehaviorDraw.Apply(chunk, i, Pick(config, random.NextFloat()), ref random);
            }
    }

    static TrafficBehaviorConfig Pick(TrafficBehaviorConfigArray config, float drawn)
    {
        var pick = new WeightedPick(drawn * config.SumWeight);
        foreach (var kind in config.Data)
            if (pick.Takes(kind.Weight))
                return kind;
        return none;
    }
}

/// <summary>Chooses the rates of cars whose template has its own ranges.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
[RunsBefore<TrafficBehaviorInitSystem>]
public sealed class TrafficCustomBehaviorInitSystem : SimpleSystemBase
{
    Query cars = null!;

    protected override void OnCreate() =>
        RunsOnlyWith(
            cars = Entities.Query().All<TrafficBehaviorInitTag>().Present<TrafficBehaviorComponent, TrafficCustomBehaviorComponent>());

    protected override void OnUpdate()
    {
        foreach (var chunk in cars)
            foreach (var i in chunk)
            {
                var random = VantrelMathematicsExtension.GetRandomGen((float)World.Time.ElapsedTime, chunk.Entities[i]);
                BehaviorDraw.Apply(chunk, i, ToConfig(chunk.Read<TrafficCustomBehaviorComponent>()[i]), ref random);
            }
    }

    static TrafficBehaviorConfig ToConfig(in TrafficCustomBehaviorComponent own) => new()
    {
        TailgateRate = own.TailgateRate,
        AccelerationRate = own.AccelerationRate,
        SpeedingRate = own.SpeedingRate,
        IdleInputDuration = own.IdleInputDuration,
        ChangeLaneDuration = own.ChangeLaneDuration,
        ApproachDistanceRate = own.ApproachDistanceRate,
        ApproachDistanceRateSoft = own.ApproachDistanceRateSoft,
    };
}

static class BehaviorDraw
{
    public static void Apply(Chunk chunk, int car, TrafficBehaviorConfig kind, ref XorShift random)
    {
        chunk.SetEnabled<TrafficBehaviorInitTag>(car, false);
        chunk.Write<TrafficBehaviorComponent>()[car] = new TrafficBehaviorComponent
        {
            TailgateRate = Between(kind.TailgateRate, ref random),
            AccelerationRate = Between(kind.AccelerationRate, ref random),
            SpeedingRate = Between(kind.SpeedingRate, ref random),
            IdleInputDuration = Between(kind.IdleInputDuration, ref random),
            ApproachDistanceRate = Between(kind.ApproachDistanceRate, ref random),
            ApproachDistanceRateSoft = Between(kind.ApproachDistanceRateSoft, ref random),
        };
        if (chunk.Has<TrafficChangeLaneComponent>())
            chunk.Write<TrafficChangeLaneComponent>()[car].ForceChangeDuration = kind.ChangeLaneDuration;
    }

    static float Between(Vector2 range, ref XorShift random) => random.NextFloat(range.X, range.Y);
}
