namespace Streethaul.Content;

/// <summary>
/// Has awnings rolled up that a truck or trailer comes to. One can't bump into them, or the truck would hang on them: so they
/// would go through it.
/// </summary>
public sealed class RollsUpAwnings : SceneComponent
{
    /// <summary>Seconds between two looks, and metres all round that the vehicle may come closer between them.</summary>
    const float Pause = 0.1f, Room = 0.6f;

    HousesWithAwnings houses = [];
    double nextLook;

    /// <summary>What there is of the vehicle at the height of awnings, in its own space.</summary>
    public Bounds Box { get; set; }

    protected override void Wake() => houses = Host.ServiceOrNew<HousesWithAwnings>();

    protected override void EachFrame()
    {
        if (Host.Time.Now < nextLook)
            return;
        nextLook = Host.Time.Now + Pause;
        var room = new Bounds(Box.Center, Box.Size + new Vector3(2 * Room));
        foreach (var house in houses)
            house.MakeWayFor(Transform, room);
    }
}
