using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets pedestrians sidestep others who are in their way, in cities without crowd avoidance.</summary>
readonly struct PassOthers(EntityManager entities, float deltaTime)
{
    const float Ahead = 1.5f, Behind = 0.2f; // metres
    const float Width = 0.55f; // metres that two people need beside each other
    const float SideSpeed = 0.7f; // metres a second
    const float MaxHeightDifference = 2; // metres

    readonly MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent>? people =
        entities.TryGetSingleton(out NpcHashMapSystem.Singleton found) ? found.NpcMultiHashMap : null;

    /// <summary>Returns the step to the side. Those who meet head-on both step to their right.</summary>
    public Vector3 StepAside(Entity walker, in LocalTransform transform)
    {
        if (people is null)
            return Vector3.Zero;
        float nearest = Ahead, aside = 0;
        foreach (var key in GroundCells.Around(transform.Position))
            foreach (ref readonly var other in people[key])
            {
                var offset = other.Position - transform.Position;
                var ahead = Vector3.Dot(offset, transform.Forward);
                var right = Vector3.Dot(offset, transform.Right);
                if (other.Entity == walker || ahead > nearest || ahead < -Behind || MathF.Abs(right) > Width
                    || MathF.Abs(offset.Y) > MaxHeightDifference)
                    continue;
                nearest = ahead;
                aside = right > 0.1f ? -1 : 1;
            }
        return transform.Right * (aside * SideSpeed * deltaTime);
    }
}
