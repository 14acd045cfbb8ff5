namespace Streethaul.Sim.Npc;

/// <summary>The box that a car cuts out of the navigation mesh. Lengths in metres, times in seconds.</summary>
public struct NavMeshObstacleData
{
    /// <summary>The entity that now stands for the car on the mesh, or none.</summary>
    public Entity ObstacleEntity;
    public Vector3 Center;
    public Vector3 Size;
    public bool Carve;
    public float MoveThreshold;
    public float TimeToStationary;
    public bool CarveOnlyStationary;

    /// <summary>When the car last got an obstacle, on the world's clock.</summary>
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

/// <summary>What a car's obstacle is to be, if the city has any.</summary>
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

/// <summary>Enabled while a car wants an obstacle.</summary>
public struct NavMeshObstacleLoadTag;

/// <summary>On the template of which all obstacles are copies.</summary>
public struct NavMeshObstacleTemplateTag;
