namespace Streethaul.Sim.Pedestrians;

/// <summary>The data of a pedestrian that crowd avoidance needs.</summary>
readonly struct Walker
{
    public readonly Entity Entity;
    public readonly Vector3 Position;

    /// <summary>Half the width, in metres.</summary>
    public readonly float Radius;
    public readonly Vector3 Target;

    // Direction and distance to the target, along the ground.
    public readonly Vector3 Direction;
    public readonly float Distance;
    public readonly HashCell Cell;

    /// <summary>The steering force of the last frame; zero for a pedestrian who stands.</summary>
    public Vector3 Steering { get; init; }

    /// <summary>Whether the pedestrian stands, for instance at a red light.</summary>
    public bool Stands { get; init; }

    /// <summary>Whether the target is the next point of a path between the cars.</summary>
    public bool IsLed { get; init; }

    public Walker(Entity entity, Vector3 position, float radius, Vector3 target)
    {
        Entity = entity;
        Position = position;
        Radius = radius;
        Target = target;
        var offset = (target - position).Flat();
        Distance = offset.Length();
        Direction = offset.Normalized();
        Cell = HashMapHelper.GetHashPosition(position with { Y = 0 });
    }

    /// <summary>The first and the last cell within this distance, at most the neighbours of the pedestrian's own cell.</summary>
    public (HashCell First, HashCell Last) CellsWithin(float distance)
    {
        var reach = new Vector3(MathF.Min(distance, HashMapHelper.DEFAULT_CELL_RADIUS));
        return (HashMapHelper.GetHashPosition(Position - reach), HashMapHelper.GetHashPosition(Position + reach));
    }
}

/// <summary>Keeps the strongest of several forces, and the first of equal ones.</summary>
struct StrongestForce
{
    float lengthSq;

    public Vector3 Value { get; private set; }

    public void Offer(Vector3 force)
    {
        var offered = force.LengthSquared();
        if (offered <= lengthSq)
            return;
        lengthSq = offered;
        Value = force;
    }
}
