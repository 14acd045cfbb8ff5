using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Writes the state of each car at the start of this frame into the map, with its obstacle in the last frame.</summary>
readonly struct FillHashMapJob(CarHashMap cars, bool changeLaneSupported) : IChunkJob
{
    /// <summary>Obstacle types for which a car only gives way, although its path isn't blocked.</summary>
    const ObstacleType GivingWay = ObstacleType.Intersect_3_OtherHasPriority | ObstacleType.Intersect_4_SamePriority
        | ObstacleType.Intersect_5_PriorityToRight | ObstacleType.Intersect_6_OtherHasPriority_Outside;

    public void Execute(Chunk chunk)
    {
        var transforms = chunk.Read<LocalTransform>();
        var bounds = chunk.Read<BoundsComponent>();
        var speeds = chunk.Read<SpeedComponent>();
        var states = chunk.Read<TrafficStateComponent>();
        var destinations = chunk.Read<TrafficDestinationComponent>();
        var paths = chunk.Read<TrafficPathComponent>();
        var obstacles = chunk.Read<TrafficObstacleComponent>();
        var lights = chunk.Read<TrafficLightDataComponent>();
        var casts = chunk.Read<TrafficRaycastObstacleComponent>();
        var trailers = chunk.Read<TrailerDataComponent>();
        var laneChanges = changeLaneSupported ? chunk.Read<TrafficChangeLaneComponent>() : default;
        var changesLane = chunk.Enabled<TrafficChangingLaneEventTag>();
        var common = CommonStates(chunk);
        foreach (var i in chunk)
        {
            ref readonly var destination = ref destinations[i];
            ref var car = ref cars.PlaceOf(chunk.Entities[i]);
            car.Entity = chunk.Entities[i];
            car.MainEntity = trailers.IsEmpty ? chunk.Entities[i] : trailers[i].Owner;
            car.Position = transforms[i].Position;
            car.Rotation = transforms[i].Rotation;
            car.Forward = transforms[i].Forward;
            car.Bounds = bounds[i];
            car.Speed = speeds[i].Value;
            car.SetCourse(paths[i], destination);
            car.CurrentNodeIndex = destination.CurrentNode.Index;
            car.DestinationNodeIndex = destination.DestinationNode.Index;
            car.NextPathIndex = destination.NextGlobalPathIndex;
            car.ObstacleEntity = obstacles[i].ObstacleEntity;
            car.RayObstacleEntity = casts.IsEmpty ? Entity.Null : casts[i].ObstacleEntity;
            car.States = common | OwnStates(car, states[i], lights[i]) | StatesOfMove(paths[i], obstacles[i].ObstacleType);
            if (!car.HasState(State.IsIdle))
                car.States &= ~State.ParkingCar;
            cars.ShowRear(car);
            if (!laneChanges.IsEmpty && changesLane[i])
                cars.WriteOnTargetLane(OnTargetLane(car, laneChanges[i]));
        }
    }

    /// <summary>States that follow from the chunk's components, and so are the same for all its cars.</summary>
    static State CommonStates(Chunk chunk)
    {
        var states = State.None;
        if (chunk.Has<TrafficNodeLinkedComponent>())
            states |= State.AtTrafficArea | State.ParkingCar;
        if (chunk.Has<TrafficAreaAlignedTag>())
            states |= State.AtTrafficArea;
        if (chunk.Has<TrailerDataComponent>())
            states |= State.IsTrailer;
        if (chunk.Has<TrailerOwnerComponent>())
            states |= State.HasTrailer;
        return states;
    }

    static State OwnStates(in CarHashData car, in TrafficStateComponent state, in TrafficLightDataComponent light)
    {
        var states = State.None;
        if (state.IsIdle)
            states |= State.IsIdle;
        if (state.HasIdleState(TrafficIdleState.WaitForChangeLane))
            states |= State.WaitsForLane;
        if (car.ObstacleEntity != Entity.Null)
            states |= State.HasObstacle | State.HasCalculatedObstacle;
        if (car.RayObstacleEntity != Entity.Null)
            states |= State.HasObstacle;
        if (state.TrafficLightCarState == TrafficLightCarState.InRangeAndInitialized)
            states |= State.InRangeOfSemaphore;
        if (light.LightStateOfTargetNode.LetsCarsGo())
            states |= State.TargetLightIsGreen;
        return states;
    }

    static State StatesOfMove(in TrafficPathComponent path, ObstacleType obstacle)
    {
        var states = State.None;
        if ((obstacle & GivingWay) != 0)
            states |= State.GivesWay;
        if (obstacle == ObstacleType.JamCase_1)
            states |= State.WaitsForRoom;
        if (path.PathDirection == Roads.PathForwardType.Backward)
            states |= State.BacksUp;
        return states;
    }

    /// <summary>On the lane to which it changes, the car is entered as a point that moves to the place where it joins.</summary>
    static CarHashData OnTargetLane(CarHashData car, in TrafficChangeLaneComponent laneChange)
    {
        car.Forward = Vector3.Zero;
        car.Bounds = default;
        car.Destination = laneChange.Destination;
        car.CurrentNodeIndex = 0;
        car.DestinationNodeIndex = 0;
        car.NextPathIndex = -1;
        car.States = car.States & (State.IsIdle | State.HasObstacle | State.HasCalculatedObstacle) | State.ChangingLane;
        return car;
    }
}
