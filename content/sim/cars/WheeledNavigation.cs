using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// At which distances cars on wheels brake and turn. They look once a frame, so on a slow machine they
/// notice everything a look or two later, and at 50 km/h each look takes them 1.4 m: too fast for a turn,
/// they would swing out into those who turn the other way. So there they look farther ahead.
/// </summary>
sealed class WheeledNavigation : SceneComponent
{
    /// <summary>Seconds from look to look: as long as this nothing changes, and beyond the other nothing more.</summary>
    const float Usual = 0.04f, Slowest = 0.1f;

    /// <summary>Metres for the slowest.</summary>
    const float ToWaypoint = 3.8f, ToTurn = 4.6f, ToLight = 15;

    /// <summary>One slow frame isn't a slow machine.</summary>
    const int FramesToNotice = 30;

    const float LeastChange = 0.003f;

    float frameTime = Usual, lastTold = Usual;

    public static void Add(SceneObject authored, SceneObject services)
    {
        authored.Get<TrafficNavConfigAuthoring>()!.Config = For(Usual);
        services.Add<WheeledNavigation>();
    }

    public static TrafficDestinationConfig For(float frameTime)
    {
        var usual = TrafficValues.Navigation;
        var slowness = Math.Clamp((frameTime - Usual) / (Slowest - Usual), 0, 1);
        return usual with
        {
            MinDistanceToTargetRouteNode = float.Lerp(WheelsOnRays.WaypointReach, ToWaypoint, slowness),
            MinDistanceToTarget = float.Lerp(usual.MinDistanceToTarget, ToTurn, slowness),
            MinDistanceToNewLight = float.Lerp(usual.MinDistanceToNewLight, ToLight, slowness),
        };
    }

    protected override void EachFrame()
    {
        frameTime += (Math.Clamp(Host.Time.Delta, Usual, Slowest) - frameTime) / FramesToNotice;
        if (Math.Abs(frameTime - lastTold) < LeastChange
            || Host.EntityWorld is not { } world
            || !world.Entities.HasSingleton<TrafficDestinationConfigReference>())
            return;
        lastTold = frameTime;
        world.Entities.Singleton<TrafficDestinationConfigReference>().Config = For(frameTime);
    }
}
