namespace Streethaul.Sim.Traffic;

/// <summary>The car that one has to wait for, if there is any, and why.</summary>
public readonly record struct ObstacleResult(Entity ObstacleEntity, ObstacleType ObstacleType = ObstacleType.Undefined)
{
    public static ObstacleResult None => default;

    public bool HasObstacle => ObstacleEntity != Entity.Null;
}
