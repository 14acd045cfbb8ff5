namespace Streethaul.Sim;

/// <summary>
/// Whether the player would notice a vehicle that appears or vanishes. Its distance alone doesn't tell: he sees a bus from farther away
/// than a car, and neither if it is behind a house or behind him.
/// </summary>
readonly struct PlayersSight
{
    /// <summary>The player doesn't notice what fills a smaller share of the picture's height. A car does so at about 200 m.</summary>
    const float NoticedShare = 0.025f;

    /// <summary>Metres by which the view is widened on each side, because the camera or the vehicle may move the next moment.</summary>
    const float Margin = 3;

    /// <summary>The layers of things behind which nothing stays hidden, because they move or are only marks.</summary>
    static readonly int passed = Layers.Markers
        | Layers.Mask(Layers.Traffic, Layers.Trailer, Layers.Vaduv, Layers.People, Layers.Ragdolls, Layers.Crowd);

    readonly Camera? camera;
    readonly PhysicsWorld? physics;

    /// <param name="host">Null if the simulation runs without a picture. Then nothing is noticed.</param>
    public PlayersSight(Host? host)
    {
        if (host is null || VisibleWorld.Of(host).IsCovered)
            return;
        camera = VisibleWorld.Of(host).MainCamera;
        physics = PhysicsWorld.Of(host);
    }

    /// <param name="place">The point on the ground below the vehicle's middle.</param>
    /// <param name="extents">Half the vehicle's size.</param>
    public bool Notices(Vector3 place, Vector3 forward, Vector3 extents)
    {
        if (camera is null)
            return false;
        var middle = place + Vector3.UnitY * extents.Y;
        var size = extents.Length();
        var halfPicture = Vector3.Distance(camera.Transform.Position, middle) * MathF.Tan(Rotations.Radians(camera.FieldOfView) / 2);
        return size > NoticedShare * halfPicture
            && camera.Sees(new Bounds(middle, new Vector3(2 * (size + Margin))))
            && (IsOpen(middle) || IsOpen(middle + forward * extents.Z) || IsOpen(middle - forward * extents.Z));
    }

    bool IsOpen(Vector3 point)
    {
        var eye = camera!.Transform.Position;
        return !physics!.Raycast(eye, point - eye, Vector3.Distance(eye, point), out _, ~passed);
    }
}
