using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Lets a car that has hit something drive on after a while, or moves it away from another car if it keeps pushing against that. Trains
/// never move away.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficCollisionStateSystem : BeginSimulationSystemBase
{
    /// <summary>
    /// Each new contact makes the car stand longer, but no longer than this many times the usual. Otherwise a car between two others
    /// would never drive on: in each step it touches one after the other, and each contact counts as a new collision.
    /// </summary>
    const int MaxStandFactor = 2;

    /// <summary>Seconds that one of two cars that have hit each other waits until the other one has passed.</summary>
    const float TimeToPass = 5;

    Query cars = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        cars = Entities.Query()
            .All<TrafficCollidedTag, TrafficTag, BoundsComponent, LocalTransform>()
            .All<CarCollisionComponent, TrafficStateComponent, TrafficObstacleComponent>()
            .Present<TrafficIdleTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<TrafficCollisionConfigReference>().Config;
        var backsOff = config.AvoidStuckedCollision && Entities.Singleton<TrafficGeneralSettingsReference>().Config.AvoidanceSupport;
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in cars)
        {
            var collisions = chunk.Write<CarCollisionComponent>();
            var states = chunk.Write<TrafficStateComponent>();
            foreach (var i in chunk)
            {
                ref var collision = ref collisions[i];
                if (collision.StandsSince == 0)
                    collision.StandsSince = now;
                var isOver = now - collision.CollisionTime > config.IdleDuration
                    || now - collision.StandsSince > MaxStandFactor * config.IdleDuration
                    || collision.SourceCollisionDirectionType != TrafficCollisionDirectionType.Front;
                if (backsOff && chunk.Has<TrafficAvoidanceComponent>() && NoteLongPush(ref collision, config, now))
                    isOver |= BackOff(chunk, i, ref collision, config, now);
                if (!isOver)
                    continue;
                collision.LastCollisionEntity = Entity.Null;
                collision.LastIdleTime = now;
                collision.StandsSince = 0;
                states[i].RemoveIdleState<TrafficCollidedTag>(Entities, GetCommandBuffer(), chunk.Entities[i], TrafficIdleState.Collided);
            }
        }
    }

    /// <summary>Returns true if the car has pushed for too long, but only once in a while. So the time is noted.</summary>
    static bool NoteLongPush(ref CarCollisionComponent collision, TrafficCollisionConfig config, float now)
    {
        if (now - collision.LastCalculation <= config.CalculationCollisionFrequency
            || collision.CollisionDuration <= config.CollisionDuration)
            return false;
        collision.LastCalculation = now;
        return true;
    }

    /// <summary>A car that goes first in a blocked street may touch others. If it gets no farther, it is another one's turn.</summary>
    bool BackOff(Chunk chunk, int i, ref CarCollisionComponent collision, TrafficCollisionConfig config, float now)
    {
        var car = chunk.Entities[i];
        ref var avoidance = ref chunk.Write<TrafficAvoidanceComponent>()[i];
        var rights = Entities.Singleton<TrafficObstacleSystem.Singleton>().RightsToGo;
        if (avoidance.State != AvoidanceState.Default || rights.GoesFirst(car) || !MakesRoom(car, collision, out var reverse))
            return false;

        // If both drove on at once, they would only meet again.
        var isHeadOn = collision.TargetCollisionDirectionType == TrafficCollisionDirectionType.Front;
        if (isHeadOn && car.Index < collision.LastCollisionEntity.Index)
            rights.LetPass(car, collision.LastCollisionEntity, RightToGoReason.HasHitCar, now + TimeToPass);
        collision.LastCalculation = now + config.RepeatAvoidanceFrequency;
        var move = AvoidanceEvents.BackOff(
            car, chunk.Read<LocalTransform>()[i], chunk.Read<BoundsComponent>()[i], reverse, config,
            Entities.Singleton<TrafficAvoidanceConfigReference>().Config.CustomAchieveDistance, duration: 0);
        BackUp.Begin(Entities, move, BackUpReason.HasHitCar);
        return true;
    }

    /// <summary>A car makes room after hitting oncoming or crossing traffic, or in a lane change. Behind another car, it waits.</summary>
    bool MakesRoom(Entity car, in CarCollisionComponent collision, out bool reverse)
    {
        reverse = true;
        if (collision.SourceCollisionDirectionType != TrafficCollisionDirectionType.Front
            || !Entities.TryRead(collision.LastCollisionEntity, out TrafficPathComponent other)
            || !Entities.TryRead(car, out TrafficPathComponent own))
            return false;
        if (collision.TargetCollisionDirectionType == TrafficCollisionDirectionType.Front)
            return true;
        reverse = own.PathDirection == PathForwardType.Forward;
        return own.CurrentGlobalPathIndex == other.CurrentGlobalPathIndex
            ? Entities.IsEnabled<TrafficChangingLaneEventTag>(car)
            : Entities.Singleton<PathGraphSystem.Singleton>().HasRelatedPath(
                own.CurrentGlobalPathIndex, other.CurrentGlobalPathIndex, PathGraphSystem.RelationType.Intersected);
    }
}
