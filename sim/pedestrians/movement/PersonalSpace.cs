using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Says how far a pedestrian gets among the others.</summary>
readonly struct PersonalSpace(
    MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people,
    MultiMap<int, CarHashEntityComponent>? cars,
    PedestrianCrowdAvoidanceBlob config,
    float seconds)
{
    /// <summary>Metres within which a walker steps past somebody who stands or comes towards him.</summary>
    internal const float Ahead = 1.5f;

    /// <summary>Metres within which a walker steps past somebody who walks in the same direction.</summary>
    const float Following = 0.8f;

    /// <summary>Metres beyond which nobody beside or behind a walker matters to him.</summary>
    internal const float Beside = 0.8f;

    /// <summary>Metres by which the step past others on the left has to be shorter. So two who meet both keep to the right.</summary>
    const float ShorterOnLeft = 0.1f;

    /// <summary>Metres a second at which a walker steps aside to pass others.</summary>
    const float SideSpeed = 0.7f;

    /// <summary>Metres between the middles of two people, below which nobody takes a step towards the other.</summary>
    const float Closest = 0.4f;

    /// <summary>Metres to a walker who squeezes past somebody who stands. He stands still, unless the walker comes closer.</summary>
    const float Squeezed = 0.45f;

    /// <summary>Metres a second at which people who stand make room. They take no steps, so they would slide if they were faster.</summary>
    const float FastestStanding = 0.35f;

    /// <summary>Metres a second at which a walker makes room.</summary>
    const float FastestWalking = 1;

    /// <summary>Metres to a car. Somebody who touched it while he steps aside would get stuck there.</summary>
    const float RoomBesideCars = 0.45f;
    const float MaxHeightDifference = 2; // metres

    /// <summary>The most people who can bar a step, even a long one in a dense crowd.</summary>
    const int MostAround = 24;

    /// <summary>Metres that two people need between their middles.</summary>
    readonly float width = 2 * config.NpcRadius;

    /// <summary>
    /// Returns the step that somebody can really take. It leads past those in his way, away from those who are too close, and into nobody.
    /// </summary>
    /// <param name="place">Where he was when <see cref="NpcHashMapSystem"/> noted the places of the others.</param>
    /// <param name="step">The step that he is about to take.</param>
    public Vector3 StepWithRoom(Entity person, Vector3 place, Vector3 step, Vector3 forward, bool walks)
    {
        var apart = Vector3.Zero;
        var path = new PathAhead(forward, width);
        var around = new PeopleAround(stackalloc Vector3[MostAround]);
        var reach = new Vector3(walks ? Ahead : width);
        var longestStep = step.Length() + (SideSpeed + FastestWalking) * seconds;
        foreach (var key in GroundCells.Between(place - reach, place + reach))
            foreach (ref readonly var other in people[key])
            {
                var offset = other.Position - place;
                if (MathF.Abs(offset.X) > reach.X
                    || MathF.Abs(offset.Z) > reach.X
                    || MathF.Abs(offset.Y) > MaxHeightDifference
                    || other.Entity == person
                    || other.Fall != NpcHashMapSystem.FallStage.IsUp)
                    continue;
                offset.Y = 0;
                var distance = offset.Length();
                var missing = RoomBetween(walks, other.Walks) - distance;
                if (missing > 0)
                    apart += (walks || !other.Walks ? AwayFrom(other, person, offset) : AsideFrom(other, offset)) * missing;
                // Two who walk towards each other share the room between them.
                var room = MathF.Max(0, distance - Closest) * (other.Walks ? 0.5f : 1);
                if (room < longestStep)
                    around.Add(offset, room);
                if (walks)
                    path.Add(offset, FarthestToPass(other, forward));
            }
        var velocity = MakeRoom(apart, forward, walks);
        if (path.IsBarred)
            velocity += path.Right * SideSpeed * SideWithRoom(place, path);
        if (velocity != Vector3.Zero && cars is not null)
            velocity = NotInto(cars, place, velocity);
        return around.Limit(step + velocity * seconds);
    }

    /// <param name="apart">Leads away from those who are too close. Its length is the distance that is missing.</param>
    Vector3 MakeRoom(Vector3 apart, Vector3 forward, bool walks)
    {
        var velocity = apart.Normalized() * MathF.Min(
            apart.Length() * config.PushIntensityPedestrian,
            walks ? FastestWalking : FastestStanding);
        // Whoever meets others waits for room. If they drove him back, he would tread on the spot.
        return walks ? velocity - forward * MathF.Min(0, Vector3.Dot(velocity, forward)) : velocity;
    }

    /// <summary>Whoever walks up to somebody who stands keeps a little more distance, since the other one doesn't make room.</summary>
    float RoomBetween(bool walks, bool otherWalks)
    {
        if (walks == otherWalks)
            return width;
        return walks ? width + config.SeparationBuffer : Squeezed;
    }

    static float FarthestToPass(in NpcHashMapSystem.NpcHashEntityComponent other, Vector3 forward) =>
        other.Walks && Vector3.Dot(other.Forward, forward) > 0 ? Following : Ahead;

    /// <summary>Two people on the same spot go opposite ways.</summary>
    static Vector3 AwayFrom(in NpcHashMapSystem.NpcHashEntityComponent other, Entity person, Vector3 offset)
    {
        if (offset != Vector3.Zero)
            return -offset.Normalized();
        return person.Index < other.Entity.Index ? Vector3.UnitX : -Vector3.UnitX;
    }

    /// <summary>Returns the direction in which somebody who stands makes room for a walker, who would shove him along otherwise.</summary>
    static Vector3 AsideFrom(in NpcHashMapSystem.NpcHashEntityComponent walker, Vector3 offset)
    {
        var away = -offset.Normalized();
        return away - walker.Forward * MathF.Max(0, Vector3.Dot(away, walker.Forward));
    }

    /// <summary>Returns 1 if a walker passes others on the right, and -1 on the left.</summary>
    float SideWithRoom(Vector3 place, in PathAhead path)
    {
        var side = path.ToLeft < path.ToRight - ShorterOnLeft ? -1 : 1;
        if (cars is null || !CarsInTheWay.IsCovered(cars, place + path.Right * (side < 0 ? -path.ToLeft : path.ToRight)))
            return side;
        return -side;
    }

    static Vector3 NotInto(MultiMap<int, CarHashEntityComponent> cars, Vector3 place, Vector3 velocity)
    {
        var wayOut = CarsInTheWay.WayOut(cars, place, RoomBesideCars);
        return velocity - wayOut * MathF.Min(0, Vector3.Dot(velocity, wayOut));
    }
}

/// <summary>The ground on which a walker will get on, and how far he has to step aside if others are on it.</summary>
/// <param name="width">Metres that two people need between their middles.</param>
struct PathAhead(Vector3 forward, float width)
{
    public readonly Vector3 Right = forward.RightOnGround();

    /// <summary>Metres to the left until nobody is in his way.</summary>
    public float ToLeft;

    /// <summary>Metres to the right until nobody is in his way.</summary>
    public float ToRight;
    public bool IsBarred;

    public void Add(Vector3 offset, float farthest)
    {
        float ahead = Vector3.Dot(offset, forward), side = Vector3.Dot(offset, Right);
        if (ahead < 0 || ahead > farthest || MathF.Abs(side) > 2 * width)
            return;
        ToLeft = MathF.Max(ToLeft, width - side);
        ToRight = MathF.Max(ToRight, width + side);
        IsBarred |= MathF.Abs(side) < width;
    }
}

/// <summary>The people around somebody, and how far he may step towards each of them.</summary>
ref struct PeopleAround(Span<Vector3> people)
{
    readonly Span<Vector3> people = people;
    int count;

    public void Add(Vector3 offset, float room)
    {
        // The height has no other use here, so it holds the room.
        if (count < people.Length)
            people[count++] = offset.Normalized() with { Y = room };
    }

    /// <summary>Returns the step without what would lead him into somebody.</summary>
    public readonly Vector3 Limit(Vector3 step)
    {
        // What is taken away for one person may lead a little towards another, so each counts twice.
        for (var pass = 0; pass < 2; pass++)
            foreach (var person in people[..count])
            {
                var direction = person with { Y = 0 };
                step -= direction * MathF.Max(0, Vector3.Dot(step, direction) - person.Y);
            }
        return step;
    }
}
