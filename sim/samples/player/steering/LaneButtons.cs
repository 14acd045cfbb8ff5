using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Shows a button on each lane that is parallel to the lane of the player's car. The button lies where the car would arrive on that lane if
/// it changed lanes now.
/// </summary>
/// <param name="changed">Called when a lane change has ended, even if the car had to stay on its lane.</param>
sealed class LaneButtons(TrafficNodeEntitySelectorService selector, EntityManager entities, Action changed)
{
    const string LaneButtonKey = "LaneButtons";
    const int NoLane = -1;
    static readonly Vector3 farOutside = new(-1000, 0, -1000);

    readonly List<EntitySceneSelectorServiceBase<WorldInteractView>.SceneEntityData> laneButtons = [];

    /// <summary>The lane of the car for which the buttons were created.</summary>
    int sourceLane = NoLane;

    /// <summary>The lane to which the car is changing.</summary>
    int changingLaneIndex = NoLane;

    public void Update(PathGraphSystem.Singleton graph, Entity car)
    {
        var source = entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        if (source != sourceLane)
            Release();
        var lanes = graph.GetParallelPaths(source, includeOpposite: false);
        if (lanes.IsEmpty)
            return;
        if (changingLaneIndex != NoLane)
        {
            if (source != changingLaneIndex && IsChanging(car))
                return;
            changingLaneIndex = NoLane;
            changed();
        }
        var tooNear = entities.Singleton<TrafficChangeLaneConfigReference>().Config.MaxDistanceToEndOfPath;
        if (entities.Read<TrafficDestinationComponent>(car).DistanceToEndOfPath <= tooNear)
        {
            Release();
            return;
        }
        if (sourceLane == NoLane)
            Create(graph, car, lanes);
        for (var i = 0; i < lanes.Length; i++)
            Place(graph, car, lanes[i], laneButtons[i]);
    }

    public void Release()
    {
        if (sourceLane == NoLane)
            return;
        sourceLane = NoLane;
        laneButtons.Clear();
        selector.ClearSelectedEntities(LaneButtonKey);
        selector.DrawOwnSets();
    }

    /// <summary>
    /// Whether the car still changes lanes. If the target lane is removed, the change ends and the car stays on its lane.
    /// </summary>
    bool IsChanging(Entity car) => entities.Has<TrafficWaitForChangeLaneTag>(car) || entities.IsEnabled<TrafficChangingLaneEventTag>(car);

    void Create(PathGraphSystem.Singleton graph, Entity car, ReadOnlySpan<int> lanes)
    {
        var path = entities.Read<TrafficPathComponent>(car);
        sourceLane = path.CurrentGlobalPathIndex;
        foreach (var lane in lanes)
            laneButtons.Add(new()
            {
                BindingID = ~lane, // negative, so that it differs from the index of every entity
                Position = farOutside,
                OnClick = () => ChangeLane(graph, car, path, lane),
            });
        selector.SetSelectedEntities(laneButtons, LaneButtonKey);
        selector.DrawOwnSets();
    }

    void Place(
        PathGraphSystem.Singleton graph,
        Entity car,
        int lane,
        EntitySceneSelectorServiceBase<WorldInteractView>.SceneEntityData button)
    {
        if (!FindEnd(graph, car, entities.Read<TrafficPathComponent>(car), lane, out _, out var end))
        {
            button.Position = farOutside;
            return;
        }
        button.Position = end;
        button.Rotation = Rotations.Look((end - entities.Read<LocalTransform>(car).Position).Normalized());
    }

    /// <summary>Finds the point at which a lane change that begins now would end. The distance grows with the car's speed.</summary>
    bool FindEnd(PathGraphSystem.Singleton graph, Entity car, in TrafficPathComponent path, int lane, out int waypoint, out Vector3 end) =>
        TrafficChangeLaneUtils.GetTargetLanePositionAndIndex(
            entities.Read<SpeedComponent>(car).Value,
            entities.Read<LocalTransform>(car).Position,
            graph,
            entities.Singleton<TrafficChangeLaneConfigReference>().Config,
            entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference,
            path.CurrentGlobalPathIndex,
            lane,
            path.SourceLocalNodeIndex,
            out waypoint,
            out end);

    void ChangeLane(PathGraphSystem.Singleton graph, Entity car, in TrafficPathComponent path, int target)
    {
        if (!entities.Exists(car) || !FindEnd(graph, car, path, target, out var waypoint, out var end))
            return;
        Release();
        selector.ClearAll();
        selector.Draw = false;
        changingLaneIndex = target;
        entities.Add(car, new TrafficChangeLaneRequestedPositionComponent
        {
            Destination = end,
            TargetPathKey = target,
            TargetPathNodeIndex = waypoint,
            TargetSourceLaneEntity = TrafficNodeResolverSystem.PathDataHashMapStaticRef.TryToGetSourceNode(target),
            CheckNextPaths = false,
        });
        entities.Add<TrafficWaitForChangeLaneTag>(car);
        entities.AddIdleState(car, TrafficIdleState.WaitForChangeLane);
    }
}
