/*
 * Turns an authored debugger into an entity for the runtime systems. Its lanes are first stored as
 * node and lane index, because the lane entities may not be baked yet.
 * TrafficRoadDebuggerBakingSystem later resolves them into the DebugRoadLaneElement buffer, which
 * starts empty here.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Debug;

sealed class TrafficRoadDebuggerBaker : Baker<TrafficRoadDebugger>
{
    protected override void Bake(TrafficRoadDebugger authored)
    {
        var position = authored.Transform.Position;
        var debugger = CreateAdditionalEntity();
        AddComponent(debugger, new TrafficRoadDebuggerInfo
        {
            InstanceId = ObjectUtils.GetInstanceID(authored),
            Hash = TrafficRoadSpawnDebuggerSystem.GetHash(position),
            DisableLaneChanging = authored.disableLaneChanging,
        });
        // Must hold the position that was hashed above, because the spawner computes the hash
        // again from this transform.
        AddComponent(debugger, LocalTransform.At(position, Quaternion.Identity));
        AddComponent(debugger, new TrafficRoadDebuggerInfoBakingData
        {
            DataOfLanes = [.. authored.TrafficSpawnTestInfos.Where(info => info.Path.Exists()).Select(info => Describe(authored, info))],
        });
        AddComponent<TrafficRoadDebuggerInit>(debugger);
        AddComponent<TrafficRoadDebuggerCleanup>(debugger);
        AddBuffer<DebugRoadLaneElement>(debugger);
        AddBuffer<SpawnedCarDataElement>(debugger);
    }

    /// <summary>
    /// A path without a source node gets -1 for both indexes, and the baking system then skips it.
    /// With a shared model, every lane stores the same spawnCarModel, so delayed cars, which use
    /// their lane's model, get it too.
    /// </summary>
    DebugRoadLaneData Describe(TrafficRoadDebugger authored, TrafficSpawnTestInfo info)
    {
        var path = info.Path!;
        var node = path.SourceTrafficNode;
        return new DebugRoadLaneData
        {
            IdleCar = info.IdleCar,
            SpawnOnce = info.SpawnOnce,
            NormalizedPathPosition = info.NormalizedPathPosition,
            SpawnDelay = info.SpawnDelay,
            SpawnCarModel = authored.carModelType == CarModelType.LaneUnique ? info.CarModel : authored.spawnCarModel,
            NodeScopeEntity = GetEntity(node),
            External = path.IsExternal,
            LaneIndex = node?.GetLaneIndexOfPath(path, path.IsExternal) ?? -1,
            // Only paths inside the road piece have this index. For a path that leads out it is -1, so the car may take any path of the
            // lane.
            LocalPathIndex = node?.GetLocalLaneIndexOfPath(path, externalDirection: false) ?? -1,
        };
    }
}
