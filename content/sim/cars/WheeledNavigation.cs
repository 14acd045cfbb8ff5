using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Adjusts the distances at which cars with wheel physics brake and turn to the frame rate. Cars update their target once a frame. On a
/// slow machine they notice a turn a frame or two later. At 50 km/h, each of these frames takes them 1.4 m farther. They would then be too
/// fast in the turn, and swing out into the oncoming lane. So with slow frames, they look farther ahead.
/// </summary>
sealed class WheeledNavigation : SceneComponent
{
    /// <summary>Seconds up to which a frame isn't slow, so that the usual distances are used.</summary>
    const float UsualFrameTime = 0.04f;

    /// <summary>Seconds from which a frame is so slow that the longest distances are used.</summary>
    const float SlowestFrameTime = 0.1f;

    // Distances in metres for the slowest frames.
    const float LongestToWaypoint = 3.8f;
    const float LongestToTurn = 4.6f;
    const float LongestToLight = 15;

    /// <summary>The frame time is averaged over this many frames, because a single slow frame doesn't matter.</summary>
    const int FramesToNotice = 30;

    const float LeastChange = 0.003f;

    float frameTime = UsualFrameTime, lastApplied = UsualFrameTime;

    public static void Add(SceneObject authored, SceneObject services)
    {
        authored.Get<TrafficNavConfigAuthoring>()!.Config = For(UsualFrameTime);
        services.Add<WheeledNavigation>();
    }

    public static TrafficDestinationConfig For(float frameTime)
    {
        var usual = TrafficValues.Navigation;
        var slowness = Math.Clamp((frameTime - UsualFrameTime) / (SlowestFrameTime - UsualFrameTime), 0, 1);
        return usual with
        {
            MinDistanceToTargetRouteNode = float.Lerp(RaycastWheels.WaypointReach, LongestToWaypoint, slowness),
            MinDistanceToTarget = float.Lerp(usual.MinDistanceToTarget, LongestToTurn, slowness),
            MinDistanceToNewLight = float.Lerp(usual.MinDistanceToNewLight, LongestToLight, slowness),
        };
    }

    protected override void EachFrame()
    {
        frameTime += (Math.Clamp(Host.Time.Delta, UsualFrameTime, SlowestFrameTime) - frameTime) / FramesToNotice;
        if (Math.Abs(frameTime - lastApplied) < LeastChange
            || Host.EntityWorld is not { } world
            || !world.Entities.HasSingleton<TrafficDestinationConfigReference>())
            return;
        lastApplied = frameTime;
        world.Entities.Singleton<TrafficDestinationConfigReference>().Config = For(frameTime);
    }
}
