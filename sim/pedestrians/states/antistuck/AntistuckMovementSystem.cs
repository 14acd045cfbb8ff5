using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Moves pedestrians who escape from a car that touches them: first they turn on the spot, and then they walk.</summary>
[CreatedOnRequest]
[RunsIn<PedestrianFixedSimulationGroup>]
public sealed class AntistuckMovementSystem : EntitySystem
{
    /// <summary>Seconds after which the present part of an escape ends, even if the pedestrian hasn't got to its end.</summary>
    const float MaxMovementTime = 4;

    /// <summary>Seconds after which the whole escape ends, even if cars still block the way.</summary>
    const float LongestEscape = 20;

    /// <summary>Metres before the pedestrian within which a car blocks his way.</summary>
    const float Ahead = 3;

    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<AliveTag, CustomMovementTag, StateComponent, DestinationComponent>().All<PedestrianMovementSettings>()
            .All<LocalTransform, NavAgentComponent, NextStateComponent, AntistuckDestinationComponent>()
            .Present<UpdateNavTargetTag>()
            .Off<AntistuckActivateTag, AntistuckDeactivateTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<AntistuckConfigReference>().Config;
        foreach (var chunk in people)
        {
            var transforms = chunk.Write<LocalTransform>();
            var escapes = chunk.Write<AntistuckDestinationComponent>();
            var requests = chunk.Write<NextStateComponent>();
            var settings = chunk.Read<PedestrianMovementSettings>();
            var states = chunk.Read<StateComponent>();
            var destinations = chunk.Read<DestinationComponent>();
            var isPlanned = chunk.Enabled<AntistuckActivateTag>();
            var progress = chunk.Read<WalkProgress>();
            foreach (var i in chunk)
            {
                if (progress[i].Pauses)
                    continue;
                if (Turns(config, escapes[i], settings[i], ref transforms[i]))
                    continue;
                if (!escapes[i].RotationComplete)
                {
                    escapes[i].RotationComplete = true;
                    if (!states[i].IsActionState(escapes[i].PreviousActionState))
                        requests[i].TryToSetNextState(escapes[i].PreviousActionState);
                }
                if (Walks(config, escapes[i], settings[i], ref transforms[i]))
                    continue;
                if (IsStillBlocked(escapes[i], transforms[i].Position, destinations[i].Value))
                {
                    isPlanned[i] = true;
                    continue;
                }
                if (escapes[i].PreviousFlags != 0)
                    requests[i].TryToSetNextState(escapes[i].PreviousFlags);
                Finish(chunk, i);
            }
        }
    }

    /// <summary>Turns the pedestrian on the spot. Returns false once he faces the direction of his escape.</summary>
    bool Turns(
        AntistuckConfig config,
        in AntistuckDestinationComponent escape,
        in PedestrianMovementSettings settings,
        ref LocalTransform transform)
    {
        if (Vector3.Dot(transform.Forward, escape.DstDirection) >= config.TargetDirectionDot)
            return false;
        transform.Rotation = Quaternion.Slerp(transform.Rotation, escape.DstRotation, settings.RotationSpeed * World.Time.DeltaTime);
        return true;
    }

    /// <summary>
    /// Moves the pedestrian. Returns false once he is at the end of his escape, or beside it because he made room for others, or has tried
    /// for too long.
    /// </summary>
    bool Walks(
        AntistuckConfig config,
        in AntistuckDestinationComponent escape,
        in PedestrianMovementSettings settings,
        ref LocalTransform transform)
    {
        if (World.Time.ElapsedTime - escape.ActivateTimestamp >= MaxMovementTime
            || Vector3.Dot(escape.Destination - transform.Position, escape.DstDirection) <= MathF.Sqrt(config.AchieveDistanceSQ))
            return false;
        transform.Position += escape.DstDirection * settings.CurrentMovementSpeed * World.Time.DeltaTime;
        return true;
    }

    /// <summary>
    /// Whether a car stands close before the pedestrian on the line to his target. He would walk into it and escape again, to and fro.
    /// Always false after <see cref="LongestEscape"/>.
    /// </summary>
    bool IsStillBlocked(in AntistuckDestinationComponent escape, Vector3 place, Vector3 target)
    {
        var offset = target - place;
        var ahead = place + offset * MathF.Min(1, Ahead / MathF.Max(offset.Length(), 0.01f));
        return World.Time.ElapsedTime - escape.BeginTimestamp < LongestEscape
            && Entities.TryGetSingleton(out CarHashMapSystem.Singleton cars)
            && cars.CarHashMap is not null
            && CarsInTheWay.IsBlocked(cars.CarHashMap, place, ahead, margin: 0);
    }

    static void Finish(Chunk chunk, int i)
    {
        chunk.SetEnabled<AntistuckDeactivateTag>(i, true);
        if (chunk.Has<PersistNavigationTag>())
        {
            chunk.Write<NavAgentComponent>()[i].PathEndPosition = chunk.Read<DestinationComponent>()[i].Value;
            chunk.SetEnabled<UpdateNavTargetTag>(i, true);
        }
        if (chunk.Has<AchievedNavTargetTag>())
            chunk.SetEnabled<AchievedNavTargetTag>(i, false);
    }
}
