using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Builds barriers at ends of roads. The node before such an end announces the cars that arrive.</summary>
sealed class TownBarriers(SceneObject root)
{
    static readonly Prop post = new(ParkingBarrierModel.Post, new(0.4f, 1.2f, 0.4f));

    readonly List<(ParkingBarrier Barrier, LaneArray Announcing)> barriers = [];

    /// <param name="behindNode">Distance in metres from the end to the barrier.</param>
    public void Add(TrafficNode end, float behindNode = 1)
    {
        const float fromKerb = 0.4f;
        var before = end.TryToGetConnectedExternalNode()!; // a town in which no road leads here can't be finished
        before.TrafficNodeType = TrafficNodeType.Trigger;

        var onwards = -end.Transform.Forward;
        var kerb = end.GetLanePosition(0, leftLane: false) + onwards.RightOnGround() * (end.LaneWidth / 2 + fromKerb);
        var o = post.Place(root.Scene, kerb + onwards * behindNode, Rotations.Degrees(MathF.Atan2(-onwards.X, -onwards.Z)));
        o.Transform.SetParent(root.Transform);
        var boom = Parts.AddMesh(o, ParkingBarrierModel.Boom, CityMaterials.Plain, new(0, ParkingBarrierModel.BoomHeight, 0));
        barriers.Add((o.Add<ParkingBarrier>(b => b.boom = boom.Transform), before.ExternalLanes[0]));
    }

    /// <summary>Adds the settings by which nodes announce cars.</summary>
    public static void Author(SceneObject authored)
    {
        authored.Add<EntityBindingConfigAuthoring>(c => c.Config = new() { IsAvailable = true });
        authored.Add<TriggerNodeConfigAuthoring>(c => c.Config = new() { IsActivated = true });
    }

    /// <summary>Opens the barriers for the cars of a city.</summary>
    public void Connect(SceneObject services, SceneObject authored, SceneObject start)
    {
        var core = start.Get<CoreSimulationSystemsInitializer>()!;
        core.entityBindingConfigAuthoring = authored.Get<EntityBindingConfigAuthoring>();
        start.Get<CityCoreInstaller>()!.entityBindingService =
            services.Add<EntityBindingService>(s => s.bindingConfig = core.entityBindingConfigAuthoring);
        services.Add<TriggerNodeService>(s => s.triggerNodeConfig = authored.Get<TriggerNodeConfigAuthoring>());
        foreach (var (barrier, announcing) in barriers)
            barrier.Object.Add<TriggerNodeHybridListener>(l => l.entityNodeRef = new() { Id = announcing.UniqueID }).OnTriggerEnter += (
                car,
                _,
                _) =>
                barrier.OpenFor(car);
    }
}
