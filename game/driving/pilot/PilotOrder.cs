namespace Streethaul.Driving;

/// <summary>Whether the trucks of a host drive by themselves. Whoever starts the game says so before it loads a scene.</summary>
public sealed class PilotOrder
{
    public bool IsOn { get; set; }

    public static PilotOrder Of(Host host)
    {
        if (host.Service<PilotOrder>() is { } known) return known;
        var made = new PilotOrder();
        host.SetService(made);
        return made;
    }
}
