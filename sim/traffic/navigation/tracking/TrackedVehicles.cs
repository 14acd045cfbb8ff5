using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>The vehicles of a chunk. The properties give the data of one of them at a time.</summary>
ref struct TrackedVehicles(Chunk chunk)
{
    readonly Span<TrafficDestinationComponent> destinations = chunk.Write<TrafficDestinationComponent>();
    readonly Span<TrafficPathComponent> paths = chunk.Write<TrafficPathComponent>();
    readonly Span<TrafficSettingsComponent> settings = chunk.Write<TrafficSettingsComponent>();
    readonly Span<SpeedComponent> speeds = chunk.Write<SpeedComponent>();
    readonly ReadOnlySpan<LocalTransform> transforms = chunk.Read<LocalTransform>();
    readonly ReadOnlySpan<TrafficTypeComponent> types = chunk.Read<TrafficTypeComponent>();
    readonly EnabledBits achieved = chunk.Enabled<TrafficAchievedTag>();
    readonly EnabledBits switchRequests = chunk.Enabled<TrafficSwitchTargetNodeRequestTag>();
    readonly EnabledBits nextNodeRequests = chunk.Enabled<TrafficNextTrafficNodeRequestTag>();

    public readonly EnabledBits AtLightNode = chunk.Enabled<TrafficAtLightNodeTag>();
    public readonly bool OnRails = chunk.Has<TrafficRailMovementTag>();

    /// <summary>Index of the vehicle whose data the properties give.</summary>
    public int Current;

    public readonly ref TrafficDestinationComponent Destination => ref destinations[Current];
    public readonly ref TrafficPathComponent Path => ref paths[Current];
    public readonly ref TrafficSettingsComponent Settings => ref settings[Current];
    public readonly ref SpeedComponent Speed => ref speeds[Current];
    public readonly ref readonly LocalTransform Transform => ref transforms[Current];
    public readonly TrafficTypeComponent Type => types[Current];

    public readonly bool HasAchieved => achieved[Current];

    public readonly void Achieve(AchieveState reason)
    {
        Destination.AchieveState = reason;
        achieved[Current] = true;
    }

    public readonly void RequestSwitch() => switchRequests[Current] = true;

    public readonly void RequestNextNode() => nextNodeRequests[Current] = true;
}
