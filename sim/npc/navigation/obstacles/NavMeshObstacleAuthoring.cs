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

    public Bounds Bounds
    {
        get => new(center, size);
        set
        {
            center = value.Center;
            size = value.Size;
        }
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
