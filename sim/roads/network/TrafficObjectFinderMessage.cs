namespace Streethaul.Sim.Roads;

/// <summary>The end of most warnings about authored roads. It tells how to find the object.</summary>
public static class TrafficObjectFinderMessage
{
    const string Hint = "Open the scene that holds the road and look the object up by its <b>instance id</b>. "
        + "Ids in messages that contain <b>[WORKER]</b> come from the sub-scene and can't be looked up.";

    static readonly string message =
        string.Concat(Enumerable.Repeat(Environment.NewLine, 2)) + Hint + string.Concat(Enumerable.Repeat(Environment.NewLine, 6));

    public static string GetMessage() => message;
}
