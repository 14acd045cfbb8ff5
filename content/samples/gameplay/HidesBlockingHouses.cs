namespace Streethaul.Content.Samples;

/// <summary>Hides houses between the camera and the player, so that only their foundations are left.</summary>
sealed class HidesBlockingHouses : SceneComponent
{
    const float CheckSeconds = 0.1f;

    /// <summary>
    /// Distance in metres to each side of the player within which houses are hidden too, because awnings reach over the pavement.
    /// </summary>
    const float Margin = 1.2f;

    static readonly Mesh foundation = Build();

    readonly Dictionary<MeshRenderer, SceneObject> hidden = [];
    readonly HashSet<MeshRenderer> blocking = [];
    WatchedPlace watched = null!;
    float sinceCheck;

    /// <summary>Runs after the camera has moved.</summary>
    public override int Order => 1600;

    protected override void Wake() => watched = new(Host);

    protected override void LateFrame()
    {
        sinceCheck += Host.Time.UnscaledDelta;
        if (sinceCheck < CheckSeconds)
            return;
        sinceCheck = 0;
        blocking.Clear();
        if (watched.Find() is { } place)
            for (var side = -1; side <= 1; side++)
                FindBlocking(place + new Vector3(side * Margin, 0.2f, 0));
        foreach (var house in hidden.Keys.Except(blocking).ToArray())
            Show(house);
        foreach (var house in blocking)
            Hide(house);
    }

    void FindBlocking(Vector3 from)
    {
        var offset = Transform.Position - from;
        foreach (var collider in PhysicsWorld.Of(Host).FindAlong(from, offset.Normalized(), offset.Length(), Layers.Mask(Layers.Default)))
            if (collider.Object.Name == TownHouses.Name)
                blocking.Add(collider.Get<MeshRenderer>()!);
    }

    void Hide(MeshRenderer house)
    {
        if (hidden.ContainsKey(house))
            return;
        house.IsVisible = false;
        var plot = house.Get<BoxCollider>()!.Size;
        var left = Object.Scene.Create("Foundation");
        left.Transform.Place(house.Transform.Position, house.Transform.Rotation);
        left.Transform.LocalScale = plot with { Y = 1 };
        left.Add<MeshRenderer>(r =>
        {
            r.Mesh = foundation;
            r.Material = CityMaterials.Plain;
        });
        hidden.Add(house, left);
    }

    void Show(MeshRenderer house)
    {
        hidden.Remove(house, out var left);
        left!.Destroy();
        house.IsVisible = true;
    }

    static Mesh Build()
    {
        var m = new MeshBuilder();
        var floor = Color.Hex("8c7f6c");
        var wall = Color.Hex("d8d2c4");
        const float thickness = 0.025f, height = 0.8f;
        m.Box(new(-0.5f, 0, -0.5f), new(0.5f, 0.2f, 0.5f), floor);
        foreach (var side in (ReadOnlySpan<float>)[-0.5f, 0.5f - thickness])
        {
            m.Box(new(side, 0, -0.5f), new(side + thickness, height, 0.5f), wall);
            m.Box(new(-0.5f + thickness, 0, side), new(0.5f - thickness, height, side + thickness), wall);
        }
        return m.ToMesh("Foundation");
    }
}
