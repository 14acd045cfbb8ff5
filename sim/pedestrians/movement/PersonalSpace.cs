using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Says where a pedestrian has room among the others.</summary>
readonly struct PersonalSpace(
    MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people,
    MultiMap<int, CarHashEntityComponent>? cars,
    PedestrianCrowdAvoidanceBlob config)
{
    /// <summary>Metres within which a walker steps past somebody whom he meets, and past one who walks ahead of him.</summary>
    internal const float Ahead = 1.5f;
    const float Following = 0.8f;

    /// <summary>Metres beyond which nobody beside or behind a walker matters to him.</summary>
    internal const float Beside = 0.8f;

    /// <summary>Metres by which the way past others on the left has to be shorter. So two who meet both keep to the right.</summary>
    const float Decided = 0.3f;
    const float SideSpeed = 0.7f; // metres a second

    /// <summary>Metres to a walker who squeezes past somebody who stands. He stands still, unless the walker comes closer.</summary>
    const float Squeezed = 0.35f;

    /// <summary>Metres a second. People who stand make room without steps, so they would slide if they were faster.</summary>
    const float FastestStanding = 0.35f, FastestWalking = 3;

    /// <summary>Metres a second at which a walker steps back from others. Otherwise a crowd that meets him would drive him back.</summary>
    const float StepBack = 0.4f;

    /// <summary>Metres to a car. Somebody who touched it while he steps aside would get stuck there.</summary>
    const float RoomBesideCars = 0.45f;
    const float MaxHeightDifference = 2; // metres

    /// <summary>Metres that two people need between their middles.</summary>
    readonly float width = 2 * config.NpcRadius;

    /// <summary>Returns the velocity that leads to room: away from those who are too close, and past those in a walker's way.</summary>
    /// <param name="place">Where he was when <see cref="NpcHashMapSystem"/> noted the places of the others.</param>
    /// <param name="walkingSpeed">Metres a second; 0 for somebody who stands.</param>
    public Vector3 WayToRoom(Entity person, Vector3 place, Vector3 forward, float walkingSpeed)
    {
        var walks = walkingSpeed > 0;
        Vector3 apart = default, right = forward.RightOnGround();
        float toLeft = 0, toRight = 0;
        var isBarred = false;
        var reach = new Vector3(walks ? Ahead : width);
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
                var missing = RoomBetween(walks, other.Walks) - offset.Length();
                if (missing > 0)
                    apart += AwayFrom(other, person, offset) * missing;
                float ahead = Vector3.Dot(offset, forward), side = Vector3.Dot(offset, right);
                if (!walks || ahead < 0 || ahead > FarthestToPass(other, forward) || MathF.Abs(side) > 2 * width)
                    continue;
                toLeft = MathF.Max(toLeft, width - side);
                toRight = MathF.Max(toRight, width + side);
                isBarred |= MathF.Abs(side) < width;
            }
        var speed = MathF.Min(apart.Length() * config.PushIntensityPedestrian, walks ? FastestWalking : FastestStanding);
        var velocity = apart.Normalized() * speed;
        if (walks)
            velocity += forward * MathF.Max(0, -Vector3.Dot(velocity, forward) - walkingSpeed - StepBack);
        if (isBarred)
            velocity += right * SideSpeed * SideWithRoom(place, right, toLeft, toRight);
        return velocity == Vector3.Zero || cars is null ? velocity : NotInto(cars, place, velocity);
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

    /// <summary>Returns 1 if a walker passes others on the right, and -1 on the left.</summary>
    /// <param name="toLeft">Metres to the left until nobody is in his way.</param>
    float SideWithRoom(Vector3 place, Vector3 right, float toLeft, float toRight)
    {
        var side = toLeft < toRight - Decided ? -1 : 1;
        if (cars is null || !CarsInTheWay.IsCovered(cars, place + right * (side < 0 ? -toLeft : toRight)))
            return side;
        return -side;
    }

    static Vector3 NotInto(MultiMap<int, CarHashEntityComponent> cars, Vector3 place, Vector3 velocity)
    {
        var wayOut = CarsInTheWay.WayOut(cars, place, RoomBesideCars);
        return velocity - wayOut * MathF.Min(0, Vector3.Dot(velocity, wayOut));
    }
}
