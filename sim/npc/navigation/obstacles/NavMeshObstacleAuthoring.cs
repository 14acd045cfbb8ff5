namespace Streethaul.Sim.Npc;

/// <summary>Lets a car stand in people's way on the navigation mesh. Lengths in metres, times in seconds.</summary>
public sealed class NavMeshObstacleAuthoring : SceneComponent
{
    public Vector3 center;
    public Vector3 size = Vector3.One;

    /// <summary>Cut a hole into the mesh.</summary>
    public bool carve;

    /// <summary>The hole follows when the car has moved so far.</summary>
    public float moveThreshold = 0.1f;

    /// <summary>Without such a move for so long, the car stands.</summary>
    public float timeToStationary = 0.5f;
    public bool carveOnlyStationary;

    /// <summary>For looking into the game.</summary>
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

    /// <summary>Makes it as large as what the object shows. It takes the place of an obstacle that the object has already.</summary>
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
