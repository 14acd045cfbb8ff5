using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Tells whether a car has to stop for people: for whoever is on the ground that it covers until it stands, or in a margin round that
/// ground, which depends on what he does.
/// </summary>
readonly ref struct PeopleAhead
{
    /// <summary>Metres from the world's origin beyond which a car was flung out of the world, so that it can't hit anyone.</summary>
    const float EndOfWorld = 1e7f;

    /// <summary>The speed, in metres per second, from which people who cross the road get the full margin.</summary>
    const float DrivingSpeed = 3;

    /// <summary>
    /// The greatest stopping distance that counts, in metres. No car of the traffic needs more, unless it was flung away.
    /// </summary>
    const float LongestStop = 40;

    /// <summary>Metres before its bumper at which a slow car stops for people. They feel it from farther away, and step aside.</summary>
    const float RoomAtWalkingPace = 0.1f;

    /// <summary>The speed of people who walk, in metres per second.</summary>
    const float WalkingSpeed = 1.4f;

    /// <summary>
    /// The most metres that a car expects people to walk until it stands. From farther away, they may still stop at the kerb.
    /// </summary>
    const float LongestStride = 0.7f;

    /// <param name="Ahead">Metres that the car's front may not get ahead on its line while the person is there.</param>
    /// <param name="Beside">Metres beside the car.</param>
    /// <param name="Stride">Metres that he walks on meanwhile.</param>
    readonly record struct Margin(float Ahead, float Beside, float Stride)
    {
        internal float Sum => MathF.Max(Ahead, 0) + Beside + Stride;
    }

    readonly TrafficNpcObstacleConfig config;
    readonly SteeredLine line;
    readonly Vector3 origin;

    /// <summary>Metres from <see cref="origin"/> beyond which nobody counts.</summary>
    readonly float sight;
    readonly float behind;

    /// <summary>Metres from the vehicle's middle that its body doesn't leave while it turns round its rear axle.</summary>
    readonly float body;

    /// <summary>For people who cross the road or flee, and don't come nearer to the car's line.</summary>
    readonly Margin crossing;

    /// <summary>For people who cross the road or flee, and come nearer to the car's line.</summary>
    readonly Margin comingNearer;

    /// <summary>For people who get up after a fall.</summary>
    readonly Margin gettingUp;

    /// <summary>For all others.</summary>
    readonly Margin standing;

    /// <param name="speed">Metres per second.</param>
    /// <param name="offset">Metres by which the area for people who cross the road begins farther ahead.</param>
    internal PeopleAhead(SteeredLine line, float height, float speed, float offset, float frameTime, TrafficNpcObstacleConfig config)
    {
        this.config = config;
        this.line = line;
        var extents = line.Place.Extents;
        origin = line.Place.Position + line.Direction * offset;
        origin.Y = height;
        var stopping = MathF.Min(Reaction.StoppingDistance(0, speed, frameTime, Reaction.Full), LongestStop);
        sight = MathF.Max(MathF.Sqrt(config.CheckDistanceSQ), extents.Z - offset + stopping + config.TouchDistance + 1);
        var end = MathF.Min(config.RateOffsetZ * extents.Z + Length(speed), sight) + offset - extents.Z;
        behind = config.TouchDistance > 0 ? extents.Z : -config.RateOffsetZ * extents.Z - offset;
        body = (1 + 2 * SteeredLine.RearAxle) * new Vector2(extents.X, MathF.Max(extents.Z, behind)).Length();
        if (config.TouchDistance > 0)
        {
            var isFast = speed > config.TouchSpeed;
            // Somebody behind a car that backs up doesn't expect it, and its driver sees him badly.
            standing = new Margin(
                stopping + (isFast || line.Backwards ? config.TouchDistance : RoomAtWalkingPace),
                isFast ? config.TouchDistance : 0,
                isFast ? MathF.Min((Reaction.Time(frameTime) + speed / Reaction.Full) * WalkingSpeed, LongestStride) : 0);
            end = MathF.Max(end, standing.Ahead);
        }
        var beside = config.SideOffsetX * config.StandingSideRate;
        gettingUp = new Margin(end, beside, Stride: 0);
        crossing = new Margin(end, beside, standing.Stride);
        comingNearer = crossing with { Beside = float.Lerp(beside, config.SideOffsetX, MathF.Min(speed / DrivingSpeed, 1)) };
    }

    /// <param name="onlyHit">
    /// Whether only those count whom the car would hit, as for a trailer, or for a car that creeps past somebody.
    /// </param>
    /// <param name="ground">Serves for the calculation. PERF: it is so large that it would take long to create one for each car.</param>
    internal bool HasAny(MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people, bool onlyHit, ref LineAhead ground)
    {
        if (!(origin.LengthSquared() < EndOfWorld * EndOfWorld))
            return false;
        var isKnown = false;
        var reach = new Vector3(sight);
        foreach (var key in GroundCells.Between(origin - reach, origin + reach))
            foreach (ref readonly var person in people[key])
            {
                var offset = person.Position - origin;
                if (offset.X * offset.X + offset.Z * offset.Z > sight * sight || MathF.Abs(offset.Y) > config.MaxYDiff)
                    continue;
                var margin = MarginFor(person, onlyHit);
                var place = person.Position.Flat();
                // PERF: most people are too far away for their margin, and it takes long to find out which ground the car covers.
                if (margin == default || Vector3.Distance(place, line.Place.Position) > body + margin.Sum)
                    continue;
                if (!isKnown)
                    ground = new LineAhead(line, MathF.Max(crossing.Ahead, standing.Ahead));
                isKnown = true;
                if (ground.Covers(place, behind, margin.Ahead, margin.Beside)
                    || person.Walks && ground.Covers(place + person.Forward * margin.Stride, behind, margin.Ahead, margin.Beside))
                    return true;
            }
        return false;
    }

    /// <summary>
    /// Cars leave room for people who are getting up, but drive past those whom a car keeps on the ground. Otherwise both would wait.
    /// </summary>
    Margin MarginFor(in NpcHashMapSystem.NpcHashEntityComponent person, bool onlyHit) => person.Fall switch
    {
        NpcHashMapSystem.FallStage.IsHeldDown => default,
        NpcHashMapSystem.FallStage.GetsUp when config.TouchDistance > 0 => gettingUp,
        _ when !person.IsObstacle || onlyHit => standing,
        _ => ComesNearer(person) ? comingNearer : crossing,
    };

    bool ComesNearer(in NpcHashMapSystem.NpcHashEntityComponent person)
    {
        const float towards = 0.5f; // cosine
        var right = new Vector3(line.Direction.Z, 0, -line.Direction.X);
        return -MathF.Sign(Vector3.Dot(right, person.Position - origin)) * Vector3.Dot(right, person.Forward) > towards;
    }

    float Length(float speed)
    {
        var from = config.MinMaxSpeedArea.X;
        var doubled = config.MinMaxSpeedArea.Y;
        return config.DynamicSpeedArea && speed > from
            ? config.SquareLength * (1 + (speed - from) / (doubled - from))
            : config.SquareLength;
    }
}
