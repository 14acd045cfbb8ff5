using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>Drives a tram to and fro between two places. In a station it stands until nobody gets in or out any more.</summary>
public sealed class ShuttleDriver : TrainBehaviour, IRuntimeEntityComponentSetProvider
{
    const float TopSpeed = 7, Acceleration = 1.5f; // m/s, m/s²

    /// <summary>Metres within which it has arrived.</summary>
    const float Near = 0.02f;

    public Vector3 from, to;

    Body body = null!;
    float way, speed;
    bool comesBack;

    public ComponentType[] GetComponentSet() => [ComponentType.Of<SpeedComponent>()];

    protected override bool ShouldWait() => speed > 0;

    protected override void ProcessStationComplete() { }

    protected override void FirstFrame()
    {
        body = Get<Body>()!;
        var authoring = Get<HybridEntityRuntimeAuthoring>()!;
        authoring.RegisterEntity();
        // The doors had their entities first, and don't know the tram's yet.
        foreach (var door in Get<CarCapacityRuntimeAuthoring>()!.EntryPoints)
            door!.Initialize(authoring.EntityManager, door.Object, door.Get<IHybridEntityRef>()!.RelatedEntity);
    }

    protected override void FixedStep()
    {
        if (body is null)
            return;
        var length = Vector3.Distance(from, to);
        var target = LastStation is { } station ? Vector3.Dot(station.Transform.Position - from, (to - from).Normalized())
            : comesBack ? 0
            : length;
        var rest = MathF.Abs(target - way);
        speed = rest < Near
            ? 0
            : MathF.Min(MathF.Min(speed + Acceleration * Host.Time.FixedDelta, TopSpeed), MathF.Sqrt(2 * Acceleration * rest));
        way += MathF.Sign(target - way) * MathF.Min(speed * Host.Time.FixedDelta, rest);
        if (speed == 0 && LastStation is null)
            comesBack = !comesBack;
        body.MoveTo(Vector3.Lerp(from, to, way / length), Transform.Rotation);
        if (HybridEntityRef.RelatedEntity is var tram && tram != Entity.Null)
            DefaultWorldHolder.Of(Host).Entities.Write<SpeedComponent>(tram).Value = speed;
    }
}
