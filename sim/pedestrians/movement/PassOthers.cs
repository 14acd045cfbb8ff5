using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Lets pedestrians sidestep others who are in their way, and keep apart, in cities without crowd avoidance. In every city, it does so for
/// those who escape from a car.
/// </summary>
readonly struct PassOthers(EntityManager entities, float deltaTime)
{
    const float Ahead = 1.5f, Behind = 0.2f; // metres
    const float Width = 0.55f; // metres that two people need beside each other
    const float SideSpeed = 0.7f; // metres a second
    const float Touching = 0.42f; // metres between the middles of two people
    const float MaxHeightDifference = 2; // metres

    /// <summary>Metres a second at which people who are too close to each other move apart, for each metre that is missing.</summary>
    const float Apartness = 3;

    /// <summary>Metres a second. People who stand make room without steps, so they would slide if they were faster.</summary>
    const float FastestApart = 0.3f;

    /// <summary>Metres a second at which a walker steps back from the middle of somebody. Less would let him walk through others.</summary>
    const float StepRound = 3.6f;

    readonly MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent>? people =
        entities.TryGetSingleton(out NpcHashMapSystem.Singleton found) ? found.NpcMultiHashMap : null;

    /// <summary>
    /// Returns the step to the side, and away from those who are too close. Those who meet head-on both step to their right.
    /// </summary>
    public Vector3 MakeRoom(Entity person, in LocalTransform transform, bool walks)
    {
        if (people is null)
            return Vector3.Zero;
        float nearest = Ahead, aside = 0;
        var group = new StandingGroup(stackalloc float[StandingGroup.Most], Width);
        Vector3 apart = default, round = default;
        var reach = new Vector3(walks ? Ahead : Width);
        foreach (var key in GroundCells.Between(transform.Position - reach, transform.Position + reach))
            foreach (ref readonly var other in people[key])
            {
                var offset = other.Position - transform.Position;
                if (other.Entity == person || MathF.Abs(offset.Y) > MaxHeightDifference)
                    continue;
                if (other.IsInTheWay)
                    KeepApart(person, transform, walks, other, ref apart, ref round);
                var ahead = Vector3.Dot(offset, transform.Forward);
                var right = Vector3.Dot(offset, transform.Right);
                if (!walks || ahead > Ahead || ahead < -Behind)
                    continue;
                if (!other.Walks)
                    group.Add(-right, Ahead - ahead);
                else if (ahead <= nearest && MathF.Abs(right) <= Width)
                {
                    nearest = ahead;
                    aside = right > 0.1f ? -1 : 1;
                }
            }
        if (group.Nearness > 0)
            aside = -group.StepToLeft(steering: 0);
        var speed = MathF.Min(apart.Length() * Apartness, FastestApart);
        return (transform.Right * (aside * SideSpeed) + apart.Normalized() * speed + round) * deltaTime;
    }

    /// <summary>Returns a walker's step without what would lead him into somebody.</summary>
    public Vector3 StopBeforeOthers(Entity person, Vector3 place, Vector3 step)
    {
        if (people is null)
            return step;
        var reach = new Vector3(Touching);
        foreach (var key in GroundCells.Between(place - reach, place + reach))
            foreach (ref readonly var other in people[key])
            {
                var offset = (other.Position - place).Flat();
                if (other.Entity == person
                    || !other.IsInTheWay
                    || offset.LengthSquared() >= Touching * Touching
                    || MathF.Abs(other.Position.Y - place.Y) > MaxHeightDifference)
                    continue;
                var direction = offset.Normalized();
                step -= direction * MathF.Max(0, Vector3.Dot(step, direction));
            }
        return step;
    }

    /// <param name="apart">Leads away from those who are too close. Its length is the distance that is missing.</param>
    /// <param name="round">The speed at which a walker steps round those whom he touches.</param>
    static void KeepApart(
        Entity person,
        in LocalTransform transform,
        bool walks,
        in NpcHashMapSystem.NpcHashEntityComponent other,
        ref Vector3 apart,
        ref Vector3 round)
    {
        var distance = (other.Position - transform.Position).Flat().Length();
        if (distance >= Width)
            return;
        var away = TouchingPeople.AwayFrom(other, person, transform.Position);
        var depth = 1 - distance / Width;
        if (walks)
            round += TouchingPeople.StepRound(away, depth, transform.Forward, other) * StepRound;
        else if (other.Walks)
            apart += TouchingPeople.LetPass(away, depth, other);
        else
            apart += away * (Width - distance);
    }
}
