namespace Streethaul.Content;

/// <summary>
/// Rolls up the awnings that a truck, a trailer or the camera is about to touch, and hides canopies and balconies there. They have no
/// colliders, as the truck would get caught on them; without this component they would be drawn inside its cab.
/// </summary>
public sealed class RollsUpAwnings : SceneComponent
{
    const float SecondsBetweenChecks = 0.1f;

    /// <summary>The most by which a vehicle gets nearer to a wall between two checks, in metres.</summary>
    const float MaxApproach = 0.6f;

    HousesWithAwnings houses = [];
    HangingParts hangingParts = [];
    double nextCheck;

    /// <summary>The part of the vehicle or camera that is as high as awnings, in its own coordinates.</summary>
    public Bounds Box { get; set; }

    protected override void Wake()
    {
        houses = Host.ServiceOrNew<HousesWithAwnings>();
        hangingParts = Host.ServiceOrNew<HangingParts>();
    }

    protected override void EachFrame()
    {
        if (Host.Time.Now < nextCheck)
            return;
        nextCheck = Host.Time.Now + SecondsBetweenChecks;
        var room = new Bounds(Box.Center, Box.Size + new Vector3(2 * MaxApproach));
        foreach (var house in houses)
            house.RollUpAwningsNear(Transform, room);
        foreach (var part in hangingParts)
            part.HideFrom(Transform, room);
    }

    /// <summary>
    /// Whether an edge lies in a vehicle's box, at least in part. For an awning or a balcony, it is the edge that is farthest from the wall
    /// and thus hits the vehicle first.
    /// </summary>
    internal static bool Meets(Vector3 from, Vector3 to, Transform vehicle, in Bounds box)
    {
        const int steps = 12;
        for (var i = 0; i <= steps; i++)
            if (box.Contains(vehicle.ToLocal(Vector3.Lerp(from, to, (float)i / steps))))
                return true;
        return false;
    }
}
