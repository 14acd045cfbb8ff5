using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>What a pedestrian sees who wants to cross a road.</summary>
enum ViewFromKerb
{
    Free,

    /// <summary>The light isn't green.</summary>
    Red,

    /// <summary>Cars are between the pedestrian and the other side, but all of them stand for now or will stop for him.</summary>
    Blocked,

    /// <summary>A car is coming, or may move off while the pedestrian is in front of it.</summary>
    Dangerous,
}

/// <summary>Checks the cars on a crosswalk for a pedestrian at the kerb.</summary>
readonly struct CarsOnCrossing(
    EntityManager entities,
    CarHashMap cars,
    PlayersVehicles playersVehicles,
    CrosswalkConfig config,
    float frameTime)
{
    const float PersonWidth = 0.5f; // metres
    const float Standing = SpeedComponent.StandsBelow;

    /// <summary>Pedestrians don't step onto the road within this distance in front of a car that is about to move off.</summary>
    const float BeforeBumper = 1.5f; // metres

    /// <summary>Metres between a car that stops for the pedestrian and the line on which he crosses.</summary>
    const float RoomToCross = 2.5f;

    /// <summary>Metres a second. Until the pedestrian has set out, cars that stop for him still roll on at this speed.</summary>
    const float Rolling = 0.5f;

    /// <summary>
    /// Cosine of the largest angle between a car and the road at which the car still drives across the pedestrian's line.
    /// </summary>
    const float DrivesAcross = 0.5f;

    /// <param name="trustsSlowCars">Whether a car that creeps counts as one that stands, because it will stop for the pedestrian.</param>
    public ViewFromKerb Look(DynamicBuffer<NodeCrosswalkRelatedPathElement> paths, Vector3 place, Vector3 target, bool trustsSlowCars)
    {
        if (playersVehicles.WillCross(place, target))
            return ViewFromKerb.Dangerous;
        var view = ViewFromKerb.Free;
        foreach (var path in paths)
            foreach (ref readonly var car in cars[path.PathIndex])
            {
                if (IsComing(car, place))
                    return ViewFromKerb.Dangerous;
                if (!config.LetsCarsLeaveFirst || car.HasState(State.IsIdle))
                    continue;
                if (IsHeldUp(car) || trustsSlowCars && car.Speed < config.MinSpeed)
                {
                    if (Covers(car, place, target, ahead: 0))
                        view = ViewFromKerb.Blocked;
                }
                else if (Covers(car, place, target, BeforeBumper + config.BrakingRate * MathF.Max(car.Speed, 0)))
                    return ViewFromKerb.Dangerous;
            }
        return view;
    }

    /// <summary>
    /// Slows down the cars that come. Does nothing if a slow or standing car is in the pedestrian's way, because he couldn't cross then.
    /// </summary>
    public void LetCross(DynamicBuffer<NodeCrosswalkRelatedPathElement> paths, Vector3 place, Vector3 target)
    {
        if (IsBarred(paths, place, target))
            return;
        foreach (var path in paths)
            foreach (ref readonly var car in cars[path.PathIndex])
            {
                var room = RoomBefore(car, place, target);
                var canStop = car.Speed < Reaction.SpeedToStopIn(room, frameTime, Reaction.Usual);
                if (canStop && entities.Has<TrafficApproachDataComponent>(car.Entity))
                    entities.Write<TrafficApproachDataComponent>(car.Entity)
                        .SlowDownTo(MathF.Max(Reaction.SpeedToStopIn(room, frameTime, Reaction.Gentle), Rolling));
            }
    }

    bool IsBarred(DynamicBuffer<NodeCrosswalkRelatedPathElement> paths, Vector3 place, Vector3 target)
    {
        foreach (var path in paths)
            foreach (ref readonly var car in cars[path.PathIndex])
                if (car.Speed < config.MinSpeed && Covers(car, place, target, ahead: 0))
                    return true;
        return false;
    }

    /// <summary>Returns how far a car can drive on before it has to stand, or less than 0 if it needn't stop or no longer can.</summary>
    static float RoomBefore(in CarHashData car, Vector3 from, Vector3 to)
    {
        var along = (to - from).RightOnGround().Normalized();
        var rate = Vector3.Dot(car.Forward, along);
        return MathF.Abs(rate) < DrivesAcross
            ? -1
            : Vector3.Dot(from - car.Position, along) / rate - car.Bounds.Extents.Z - RoomToCross;
    }

    bool IsComing(in CarHashData car, Vector3 place)
    {
        var offset = place - car.Position;
        return car.Speed >= config.MinSpeed && Vector3.Dot(offset, car.Forward) >= 0 && offset.Length() < config.BrakingRate * car.Speed;
    }

    /// <summary>Whether the car stands and can't move off soon, because of people, a red light or something else that stands.</summary>
    bool IsHeldUp(in CarHashData car)
    {
        if (MathF.Abs(car.Speed) >= Standing)
            return false;
        if (car.HasState(State.IsTrailer))
            return !cars.TryGetValue(car.MainEntity, out var towing) || IsHeldUp(towing);
        if (entities.TryRead(car.Entity, out TrafficNpcObstacleComponent people) && people.HasObstacle)
            return true;
        if (car.HasState(State.InRangeOfSemaphore) && !car.HasState(State.TargetLightIsGreen))
            return true;
        var ahead = car.CurrentObstacleEntity;
        return ahead == Entity.Null
            ? entities.TryRead(car.Entity, out TrafficRaycastObstacleComponent cast) && cast.HasObstacle
            : !cars.TryGetValue(ahead, out var other) || MathF.Abs(other.Speed) < Standing;
    }

    /// <param name="ahead">Length of the road in front of the car, in metres, that counts as covered, too.</param>
    static bool Covers(in CarHashData car, Vector3 from, Vector3 to, float ahead)
    {
        var size = car.Bounds.Extents.To2DSpace() + new Vector2(0, ahead / 2);
        return new CarBox((car.Position + car.Forward * (ahead / 2)).Flat(), size, car.Rotation)
            .IsSegmentIntersectingExpandedOBB(from, to, PersonWidth);
    }
}
