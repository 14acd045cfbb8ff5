using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Pedestrians;

/// <summary>What the cars on a crosswalk without lights mean for a pedestrian who wants to cross.</summary>
enum ViewFromKerb
{
    Free,

    /// <summary>Cars stand between the pedestrian and the other side, and none of them can drive on for now.</summary>
    Blocked,

    /// <summary>A car is coming, or may move off while the pedestrian is in front of it.</summary>
    Dangerous,
}

/// <summary>Checks the cars on a crosswalk for a pedestrian at the kerb.</summary>
readonly struct CarsOnCrossing(EntityManager entities, CarHashMap cars, CrosswalkConfig config)
{
    const float PersonWidth = 0.5f; // metres
    const float Standing = 0.2f; // metres a second

    /// <summary>Pedestrians don't step onto the road within this distance in front of a car that is about to move off.</summary>
    const float BeforeBumper = 1.5f; // metres

    /// <param name="trustsSlowCars">Whether a car that creeps counts as one that stands, because it will stop for the pedestrian.</param>
    public ViewFromKerb Look(DynamicBuffer<NodeCrosswalkRelatedPathElement> paths, Vector3 place, Vector3 target, bool trustsSlowCars)
    {
        var view = ViewFromKerb.Free;
        foreach (var path in paths)
            foreach (ref readonly CarHashData car in cars[path.PathIndex])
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

    bool IsComing(in CarHashData car, Vector3 place)
    {
        Vector3 offset = place - car.Position;
        return car.Speed >= config.MinSpeed && Vector3.Dot(offset, car.Forward) >= 0 && offset.Length() < config.BrakingRate * car.Speed;
    }

    /// <summary>Whether the car stands and can't move off soon, because what blocks it also stands.</summary>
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
