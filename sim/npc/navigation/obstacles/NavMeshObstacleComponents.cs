namespace Streethaul.Sim.Npc;

/// <summary>The box of a car that is an obstacle on the navigation mesh. Lengths are in metres, times in seconds.</summary>
public struct NavMeshObstacleData
{
    /// <summary>The entity that moves the car's obstacle on the mesh, or none.</summary>
    public Entity ObstacleEntity;
    public Vector3 Center;
    public Vector3 Size;
    public bool Carve;
    public float MoveThreshold;
    public float TimeToStationary;
    public bool CarveOnlyStationary;

    /// <summary>World time at which the car last got an obstacle.</summary>
    public float LoadTime;

    public NavMeshObstacleData(in NavMeshObstacleBakingData baked)
    {
        Center = baked.Center;
        Size = baked.Size;
        Carve = baked.Carve;
        MoveThreshold = baked.MoveThreshold;
        TimeToStationary = baked.TimeToStationary;
        CarveOnlyStationary = baked.CarveOnlyStationary;
    }
}

/// <summary>The authored values of <see cref="NavMeshObstacleData"/>, used if the city has such obstacles.</summary>
[BakingOnly]
public struct NavMeshObstacleBakingData
{
    public Vector3 Center;
    public Vector3 Size;
    public bool Carve;
    public float MoveThreshold;
    public float TimeToStationary;
    public bool CarveOnlyStationary;
}

/// <summary>Enabled while a car waits for an obstacle.</summary>
public struct NavMeshObstacleLoadTag;

/// <summary>Marks the template for the entities that move obstacles.</summary>
public struct NavMeshObstacleTemplateTag;
