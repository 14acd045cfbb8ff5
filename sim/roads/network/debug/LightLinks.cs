using static Streethaul.Sim.Roads.TrafficLightHandler;

namespace Streethaul.Sim.Roads;

/// <summary>Draws lines from the middle of a junction to the objects of one of its light groups.</summary>
public static class LightLinks
{
    const float Width = 0.3f; // metres

    /// <summary>Metres by which the lines lie above those of the lanes.</summary>
    const float Lift = 0.1f;

    public static void DrawConnections(this TrafficLightHandler handler, Vector3 middle, Color color)
    {
        middle.Y += Lift;
        foreach (var end in GetEnds(handler))
            GroundGizmos.Strip(middle, end with { Y = middle.Y }, Width, Width, color);
    }

    static IEnumerable<Vector3> GetEnds(TrafficLightHandler handler)
    {
        var shown = handler.VisibleLightConnectionType;
        if (shown.HasFlag(ShowLightConnectionType.Light))
            foreach (var frame in handler.GetLights())
                yield return frame.Transform.Position;
        if (shown.HasFlag(ShowLightConnectionType.TrafficNode))
            foreach (var node in handler.TrafficNodes)
                yield return node.Transform.Position;
        if (shown.HasFlag(ShowLightConnectionType.PedestrianNode))
            foreach (var node in handler.TrafficLightCrossroad?.TrafficNodes ?? [])
                for (var end = 0; end < 2; end++)
                    if (node.GetCrosswalkNode(end) is { } person && person.RelatedTrafficLightHandler == handler)
                        yield return person.Transform.Position;
    }
}
