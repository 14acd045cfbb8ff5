using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Tells whether other vehicles are, or will be, on the ground that truck and trailer cover.</summary>
sealed class SweptGround(Body truck, TruckCourse course)
{
    /// <summary>A car whose middle is nearer to the middle of the truck's path, in metres, is in its way.</summary>
    const float MinDistance = 2.35f;

    /// <summary>Metres that must stay free beside the truck.</summary>
    const float Beside = 0.1f;

    /// <summary>Number of the driving line's points after a turn on which truck and trailer aren't straight yet.</summary>
    const int BehindTurn = 8;

    /// <summary>Other vehicles are checked up to this many metres from the ground that the truck needs.</summary>
    const float Around = 50;
    const float StepSeconds = 0.5f;

    const float MovingSpeed = 1; // m/s below which a car stands
    const float CrawlingSpeed = 2; // m/s below which it at most crawls

    /// <summary>A car ahead that is faster than this, in m/s, will have left before the truck arrives.</summary>
    const float HurryingSpeed = 6;
    const float HalfLane = 1.75f; // metres

    /// <summary>A car that waits no farther than this from a red light, in metres, leaves room when the light turns green.</summary>
    const float LongestQueue = 15;

    /// <summary>The truck may already come if such a light turns green within this time.</summary>
    const float SecondsToGreen = 15;

    const float SameDirection = 0.7f; // cosine above which two directions count as the same
    const float Crossing = 0.5f; // cosine below which they cross

    readonly List<Vector3> sweptPoints = [];
    readonly List<Collider> found = [];

    /// <summary>
    /// Where cars stood in the way of the turn that is kept free. Each of them may drive on, because the truck waits for it, but the next
    /// one has to wait before that place.
    /// </summary>
    readonly List<Vector3> inTheWay = [];
    (DrivingLine? Line, int First) keptFor;

    /// <summary>
    /// Whether a car stands where truck or trailer swing out. Cars ahead in the same direction don't count, because they will have left.
    /// </summary>
    /// <param name="othersWait">
    /// Whether cars from the sides have a red light for as long as the truck may drive. Then it would wait in vain for those that stand at
    /// such a light.
    /// </param>
    /// <param name="lights">All stop lines around the truck.</param>
    public bool IsTurnBlocked(DrivingLine line, int first, int last, bool othersWait, List<StopLine> lights)
    {
        foreach (var car in StandingInTurn(line, first, last))
            if (!othersWait || !lights.Exists(light => WaitsAtRed(car, light)))
                return true;
        return false;
    }

    IEnumerable<Body> StandingInTurn(DrivingLine line, int first, int last)
    {
        foreach (var (car, _) in CarsAround(line, first, last))
        {
            if (car.Velocity.Length() >= MovingSpeed)
                continue;
            var room = course.DistanceBefore(GroundBox.Of(car), Beside);
            if (room < course.Length
                && Vector3.Dot(course[room].Forward, car.Transform.Forward) < SameDirection
                && line.Nearest(course[room].Middle, first) < last + BehindTurn)
                yield return car;
        }
    }

    /// <summary>
    /// Whether a car is still ahead of the truck in its lane before the turn. A truck that
    /// swings out would overtake that car, and cut it off at the corner.
    /// </summary>
    public bool IsQueueAhead(DrivingLine line, int first, int last)
    {
        foreach (var (car, _) in CarsAround(line, first, last))
        {
            if (car.Velocity.Length() > HurryingSpeed
                || !IsAhead(car)
                || Vector3.Dot(car.Transform.Forward, line.LaneDirection(first)) < SameDirection)
                continue;
            for (var i = first; i <= last; i++)
                if ((line.Lane(i) - car.Position).OnGround().LengthSquared() < HalfLane * HalfLane)
                    return true;
        }
        return false;
    }

    /// <summary>
    /// Whether a car stands so close ahead of the truck, in the same direction, that the truck can't drive on by its own length.
    /// </summary>
    public bool IsHeldUp(DrivingLine line, int front)
    {
        foreach (var (car, _) in CarsAround(line, front, front))
        {
            if (car.Velocity.Length() >= CrawlingSpeed)
                continue;
            var room = course.DistanceBefore(GroundBox.Of(car), Beside);
            if (room < VehicleBox.Of(truck).Size.Z && Vector3.Dot(course[room].Forward, car.Transform.Forward) > SameDirection)
                return true;
        }
        return false;
    }

    bool IsAhead(Body car) => Vector3.Dot(car.Position - truck.Position, truck.Transform.Forward) > VehicleBox.Of(truck).Max.Z;

    /// <param name="from">Seconds from now when the truck begins to need the ground.</param>
    /// <param name="to">Seconds from now when the truck has left it.</param>
    /// <param name="othersWait">Whether cars from the sides have a red light.</param>
    public bool IsFree(DrivingLine line, int first, int last, float from, float to, bool othersWait)
    {
        Sweep(line, first, last);
        foreach (var (car, collider) in CarsAround(line, first, last))
        {
            if (LeadsOrFollows(car, line, first, last))
                continue;
            var crosses = MathF.Abs(Vector3.Dot(car.Transform.Forward, line.Direction(first))) < Crossing;
            if (WillBeThere(car, collider, from, to, onlyNow: othersWait && crosses))
                return false;
        }
        return true;
    }

    /// <summary>Asks cars not to drive onto this ground before truck and trailer have passed and are straight again.</summary>
    public void KeepFree(DrivingLine line, int first, int last)
    {
        FindCarsInTheWay(line, first, last);
        Sweep(line, first, last + BehindTurn);
        sweptPoints.AddRange(inTheWay);
        truck.Host.Service<ICityTraffic>()?.KeepFree(sweptPoints);
    }

    void FindCarsInTheWay(DrivingLine line, int first, int last)
    {
        if (keptFor != (line, first))
            inTheWay.Clear();
        keptFor = (line, first);
        foreach (var car in StandingInTurn(line, first, last))
        {
            var ground = GroundBox.Of(car);
            var front = ground.Middle + ground.Forward * (ground.HalfLength - ground.HalfWidth);
            if (!inTheWay.Exists(place => IsNear(place, front)))
                inTheWay.Add(front);
        }
    }

    /// <summary>Whether no car is there now. Cars that are on their way there will have to stop.</summary>
    public bool IsFreeNow(DrivingLine line, int first, int last)
    {
        Sweep(line, first, last);
        foreach (var car in CarsAround(line, first, last))
            if (!LeadsOrFollows(car.Body, line, first, last) && WillBeThere(car.Body, car.Collider, 0, 0, onlyNow: true))
                return false;
        return true;
    }

    /// <summary>
    /// Whether truck and trailer find room behind a junction. They don't if a car stands there that drives in the same direction.
    /// </summary>
    /// <param name="exit">The point of the line where the junction ends.</param>
    /// <param name="lights">All stop lines around the truck.</param>
    public bool HasRoomBehind(DrivingLine line, int exit, bool withTrailer, List<StopLine> lights)
    {
        var last = exit + (int)((withTrailer ? Length : VehicleBox.Of(truck).Size.Z) / DrivingLine.Spacing);
        foreach (var (car, _) in CarsAround(line, exit, last))
            if (car.Velocity.Length() < CrawlingSpeed
                && !lights.Exists(light => WaitsAtRed(car, light) && light.SecondsLeft <= SecondsToGreen))
                for (var i = exit; i <= last; i++)
                    if (Vector3.Distance(line[i], car.Position) < MinDistance && Vector3.Dot(line.Direction(i), car.Transform.Forward) > 0)
                        return false;
        return true;
    }

    static bool WaitsAtRed(Body car, StopLine light)
    {
        if (light.Signal != JunctionSignal.Red)
            return false;
        var offset = (light.Place - car.Position).OnGround();
        var ahead = Vector3.Dot(offset, light.Direction);
        return ahead is > 0 and < LongestQueue
            && MathF.Abs(Vector3.Dot(offset, light.Direction.RightOnGround())) < HalfLane
            && Vector3.Dot(car.Transform.Forward, light.Direction) > SameDirection;
    }

    /// <summary>Metres from the truck's front to the end of its trailer, whose front lies on the truck.</summary>
    public float Length => truck.Partners is [var trailer, ..]
        ? VehicleBox.Of(truck).Max.Z + Vector3.Distance(truck.Position, trailer.Position) - VehicleBox.Of(trailer).Min.Z
        : VehicleBox.Of(truck).Size.Z;

    IEnumerable<(Body Body, Collider Collider)> CarsAround(DrivingLine line, int first, int last)
    {
        var a = line[first];
        var b = line[last];
        PhysicsWorld.Of(truck.Host).FindInBall((a + b) / 2, Vector3.Distance(a, b) / 2 + Around, found, Layers.Mask(Layers.Traffic));
        foreach (var collider in found)
            if (collider.Body is { } car)
                yield return (car, collider);
    }

    void Sweep(DrivingLine line, int first, int last)
    {
        sweptPoints.Clear();
        var axles = line[first] - line.Direction(first) * TruckCourse.TrailerLength;
        for (var i = first; i <= last; i++)
        {
            sweptPoints.Add(line[i]);
            // The rear axle follows the line, so in a bend the truck's front swings out.
            sweptPoints.Add(line[i] + line.Direction(i) * course.ToFront);
            if (truck.Partners.Count == 0)
                continue;
            axles = line[i] + (axles - line[i]).Normalized() * TruckCourse.TrailerLength;
            sweptPoints.Add(axles);
            sweptPoints.Add((axles + line[i]) / 2);
        }
    }

    /// <summary>
    /// True for a car ahead in the same direction, which will have left or for which the truck waits, and for a car that stays behind the
    /// truck.
    /// </summary>
    bool LeadsOrFollows(Body car, DrivingLine line, int first, int last)
    {
        var forward = car.Transform.Forward;
        if (Vector3.Dot(car.Position - truck.Position, truck.Transform.Forward) < 0)
            return Vector3.Dot(forward, truck.Transform.Forward) > Crossing;
        for (var i = first; i <= last; i++)
            if (Vector3.Distance(line[i], car.Position) < MinDistance && Vector3.Dot(line.Direction(i), forward) > SameDirection)
                return true;
        return false;
    }

    bool WillBeThere(Body car, Collider collider, float from, float to, bool onlyNow)
    {
        var half = HalfOf(car, collider);
        if (onlyNow || car.Velocity.Length() < MovingSpeed)
            return Touches(car.Position, half);
        for (var t = from; t <= to; t += StepSeconds)
            if (Touches(car.Position + car.Velocity * t, half))
                return true;
        return false;
    }

    /// <summary>The offset from a car's centre to its front, less a metre, which is about half the car's width.</summary>
    static Vector3 HalfOf(Body car, Collider collider) =>
        car.Transform.Forward * MathF.Max(0, ((collider as BoxCollider)?.Size.Z ?? 4) / 2 - 1);

    bool Touches(Vector3 middle, Vector3 half)
    {
        foreach (var point in sweptPoints)
            if (IsNear(point, middle) || IsNear(point, middle + half) || IsNear(point, middle - half))
                return true;
        return false;
    }

    static bool IsNear(Vector3 a, Vector3 b) => (a - b).OnGround().LengthSquared() < MinDistance * MinDistance;
}
