namespace Streethaul.Sim.Npc;

/// <summary>Makes a car an obstacle on the navigation mesh. Lengths are in metres, times in seconds.</summary>
public sealed class NavMeshObstacleAuthoring : SceneComponent
{
    public Vector3 center;
    public Vector3 size = Vector3.One;

    /// <summary>Whether the car cuts a hole into the mesh.</summary>
    public bool carve;

    /// <summary>The hole is moved when the car has moved this far.</summary>
    public float moveThreshold = 0.1f;

    /// <summary>The car counts as stationary after this time without such a move.</summary>
    public float timeToStationary = 0.5f;
    public bool carveOnlyStationary;

    /// <summary>Whether the box is drawn, for debugging.</summary>
    public bool showBounds;

    public Bounds Bounds
    {
        get => new(center, size);
        set
        {
            center = value.Center;
            size = value.Size;
        }
    }

    /// <summary>Sets the box to the visible size of the object, and removes an obstacle that the object already has.</summary>
    public void FitToBounds()
    {
        if (ShownBox.InWorld(Object) is not { } shown)
            return;
        Bounds = new(shown.Center - Transform.Position, shown.Size);
        Get<NavigationObstacle>()?.DestroyNow();
    }

    protected override void EachFrame()
    {
        if (showBounds)
            BoxCastExtension.DrawBox(Transform.ToWorld(center), size / 2, Transform.Rotation, Color.White);
    }
}

sealed class NavMeshObstacleAuthoringBaker : Baker<NavMeshObstacleAuthoring>
{
    protected override void Bake(NavMeshObstacleAuthoring authored)
    {
        var entity = GetEntity();
        AddComponent(entity, new NavMeshObstacleData
        {
            Center = authored.center,
            Size = authored.size,
            Carve = authored.carve,
            MoveThreshold = authored.moveThreshold,
            TimeToStationary = authored.timeToStationary,
            CarveOnlyStationary = authored.carveOnlyStationary,
        });
        AddComponent<NavMeshObstacleLoadTag>(entity);
    }
}
