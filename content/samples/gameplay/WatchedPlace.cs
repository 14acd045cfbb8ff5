namespace Streethaul.Content.Samples;

/// <summary>
/// Finds the place at which the camera looks. After the player's death it looks at nobody any more, but still at the place where he died.
/// </summary>
sealed class WatchedPlace(Host host)
{
    Vector3? last;

    public Vector3? Find()
    {
        if (VisibleWorld.Of(host).LiveRig?.Follow is { Object.IsDestroyed: false } followed)
            last = followed.Position;
        return last;
    }
}
