using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// Drives a tram to and fro between two places. In a station the tram stands until all passengers have got in and out.
/// </summary>
public sealed class ShuttleDriver : TrainBehaviour, IRuntimeEntityComponentSetProvider
{
    const float TopSpeed = 7; // m/s
    const float Acceleration = 1.5f; // m/s²

    /// <summary>Distance in metres at which the tram counts as arrived.</summary>
    const float ArrivalDistance = 0.02f;

    public Vector3 from, to;

    Body body = null!;
    float travelled, speed;
    bool isReturning;

    public ComponentType[] GetComponentSet() => [ComponentType.Of<SpeedComponent>()];

    protected override bool ShouldWait() => speed > 0;

    protected override void ProcessStationComplete() { }

    protected override void FirstFrame() => body = Get<Body>()!;

    protected override void FixedStep()
    {
        if (body is null)
            return;
        var length = Vector3.Distance(from, to);
        var target = LastStation is { } station ? Vector3.Dot(station.Transform.Position - from, (to - from).Normalized())
            : isReturning ? 0
            : length;
        var remaining = MathF.Abs(target - travelled);
        speed = remaining < ArrivalDistance
            ? 0
            : MathF.Min(MathF.Min(speed + Acceleration * Host.Time.FixedDelta, TopSpeed), MathF.Sqrt(2 * Acceleration * remaining));
        travelled += MathF.Sign(target - travelled) * MathF.Min(speed * Host.Time.FixedDelta, remaining);
        if (speed == 0 && LastStation is null)
            isReturning = !isReturning;
        body.MoveTo(Vector3.Lerp(from, to, travelled / length), Transform.Rotation);
        var tram = HybridEntityRef.RelatedEntity;
        if (tram != Entity.Null)
            DefaultWorldHolder.Of(Host).Entities.Write<SpeedComponent>(tram).Value = speed;
    }
}
