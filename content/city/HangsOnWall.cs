namespace Streethaul.Content;

/// <summary>The canopies and balconies near the player that are shown.</summary>
sealed class HangingParts : HashSet<HangsOnWall>;

/// <summary>
/// A canopy over a door, or a balcony. It is hidden when a truck is about to touch it, and stays so until its house is shown again.
/// </summary>
sealed class HangsOnWall : SceneComponent
{
    MeshRenderer renderer = null!;
    Mesh? whole;

    /// <summary>The ends of the edge that is farthest from the wall.</summary>
    public Vector3 From { get; set; }
    public Vector3 To { get; set; }

    /// <summary>What stays on the wall, such as the door below a canopy.</summary>
    public Mesh? Rest { get; set; }

    protected override void Wake()
    {
        renderer = Object.Get<MeshRenderer>()!;
        whole = renderer.Mesh;
    }

    protected override void TurnedOn()
    {
        Show(whole);
        Host.ServiceOrNew<HangingParts>().Add(this);
    }

    protected override void TurnedOff() => Host.ServiceOrNew<HangingParts>().Remove(this);

    public void HideFrom(Transform vehicle, in Bounds box)
    {
        var reach = box.Extents.Length() + To.Length();
        if (Vector3.DistanceSquared(vehicle.ToWorld(box.Center), Transform.Position) > reach * reach
            || !RollsUpAwnings.Meets(Transform.ToWorld(From), Transform.ToWorld(To), vehicle, box))
            return;
        Show(Rest);
        Host.ServiceOrNew<HangingParts>().Remove(this);
    }

    void Show(Mesh? mesh)
    {
        renderer.Mesh = mesh ?? whole;
        renderer.IsVisible = mesh is not null;
    }
}
