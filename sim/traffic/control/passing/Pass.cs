using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Steers one car past an abandoned vehicle, or past somebody who stands in the street.</summary>
/// <param name="claim">The entity that keeps another lane free for the car. Null if the car stays on its own lane.</param>
sealed class Pass(Entity car, Entity claim, PassingLine line, double begun)
{
    /// <summary>Metres from the car to the point of the line to which it steers.</summary>
    const float LookAhead = 3;

    const float WalkingPace = 1.5f; // metres per second

    /// <summary>Seconds to wait for the car's destination, which is added only in the next frame.</summary>
    const double SecondsToStart = 0.5;

    /// <summary>Seconds after which the car gives up, because something seems to block it.</summary>
    const double SecondsToPass = 60;

    /// <summary>Seconds for which the car stands before the vehicle until it gives up, because it is too close to swing out.</summary>
    const double SecondsTooClose = 5;

    int next;
    double stoodFor; // seconds

    public Entity Car => car;

    /// <summary>Whether the car has to back up before it tries again.</summary>
    public bool IsTooClose => stoodFor > SecondsTooClose;

    /// <summary>Whether the car backs up first, because it stands too close to swing out.</summary>
    public bool BacksUp { get; init; }

    /// <summary>Steers the car in this frame. Returns false once the car has passed, has given up, or has been sent elsewhere.</summary>
    public bool Continue(EntityManager entities, WorldTime time)
    {
        var now = time.ElapsedTime;
        if (!entities.IsEnabled<HasDriverTag>(car))
            return false; // The car is gone or was abandoned itself.
        if (!entities.TryRead(car, out TrafficCustomDestinationComponent destination))
            return now - begun < SecondsToStart;
        if (destination.ReverseMovement && BacksUp)
        {
            if (destination.Passed && entities.Read<TrafficAvoidanceComponent>(car).State == AvoidanceState.Default)
                entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>().AddEvent(AvoidanceEvents.Past(car, line.End));
            return true;
        }
        if (destination.Passed || destination.Destination != line.End)
            return false;
        if (now - begun > SecondsToPass || IsTooClose)
        {
            entities.Singleton<TrafficAvoidanceEventPlaybackSystem.Singleton>().RemoveEventTag(car);
            return false;
        }
        Steer(entities, time);
        return true;
    }

    /// <summary>Frees the other lane.</summary>
    public void End(EntityManager entities)
    {
        if (entities.Exists(claim))
            entities.Destroy(claim);
    }

    void Steer(EntityManager entities, WorldTime time)
    {
        const float untilNextFrame = 0.2f; // seconds, with room for slow frames
        var position = entities.Read<LocalTransform>(car).Position.Flat();
        while (next < line.Places.Count - 1 && Vector3.Distance(line.Places[next].Position.Flat(), position) < LookAhead)
            next++;
        ref var path = ref entities.Write<TrafficPathComponent>(car);
        if (line.Places[next].Path != path.CurrentGlobalPathIndex)
            Take(entities, line.Places[next].Path);
        path.DestinationWayPoint = line.Places[next].Position;
        if (line.IsSlow)
            entities.Write<SpeedComponent>(car).LaneLimit = WalkingPace;
        var isFree = IsRoadFree(entities, time.DeltaTime);
        var stands = !isFree && entities.Read<SpeedComponent>(car).Stands;
        stoodFor = stands ? stoodFor + time.DeltaTime : 0;
        entities.Singleton<TrafficObstacleSystem.Singleton>().RightsToGo.Go(
            car,
            RightToGoReason.DrivesRound,
            isFree ? Closeness.UpToOthers : Closeness.Usual,
            (float)time.ElapsedTime + untilNextFrame,
            passesPeople: line.IsSlow);
    }

    /// <summary>The car ignores the vehicle in its lane as long as the road in front of the car itself is free.</summary>
    bool IsRoadFree(EntityManager entities, float frameTime)
    {
        const float gap = 1; // metres
        var transform = entities.Read<LocalTransform>(car);
        var ahead = SteeredLine.Now(
            entities.Singleton<PathGraphSystem.Singleton>(),
            BodyOnGround.Of(transform, entities.Read<BoundsComponent>(car)),
            entities.Read<TrafficPathComponent>(car),
            entities.Read<TrafficDestinationComponent>(car).NextGlobalPathIndex);
        var metres = Reaction.LongestStop(gap, entities.Read<SpeedComponent>(car).Value, frameTime);
        return new FreeGround(entities).FindAhead(car, ahead, transform.Position.Y, metres) == Entity.Null;
    }

    void Take(EntityManager entities, int taken)
    {
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        if (entities.IsEnabled<TrafficFixedRouteTag>(car))
            entities.SetEnabled<TrafficSwitchTargetNodeRequestTag>(car, true); // leads the vehicle to the next node of its route
        else if (graph.Exist(taken))
            Course.JoinNearby(entities, graph, car, taken);
    }
}
