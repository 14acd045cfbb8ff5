namespace Streethaul.Sim.Traffic;

/// <summary>The car for which another car has to wait, if there is any, and why.</summary>
public readonly record struct ObstacleResult(Entity ObstacleEntity, ObstacleType ObstacleType = ObstacleType.Undefined)
{
    public static ObstacleResult None => default;

    public bool HasObstacle => ObstacleEntity != Entity.Null;
}
