using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Decides how fast the truck may drive among cars and pedestrians, and when it must wait.</summary>
sealed class TrafficSense
{
    const float Distance = 3; // metres that the truck keeps from a car that stands ahead
    const float HardBrakingDistance = 2.5f; // metres from such a car below which the truck must brake fully

    /// <summary>
    /// Metres that the truck keeps from a car that doesn't drive ahead in the same direction, because that car may have to turn there.
    /// </summary>
    const float DistanceToOthers = 6;

    /// <summary>The same distance to a car that is beside the truck already.</summary>
    const float DistanceBeside = 0.5f;

    /// <summary>The usual braking in m/s².</summary>
    public const float Braking = 2;

    /// <summary>The strongest braking in m/s² before the pedal is fully pressed.</summary>
    public const float FirmBraking = 3;

    /// <summary>Braking in m/s² for pedestrians. It begins earlier, because they may change their minds.</summary>
    const float BrakingForPeople = 1.5f;

    const float SecondsBehind = 1.5f; // between the truck and a car that drives ahead
    const float BrakingOfOthers = 6; // the strongest, in m/s², that the truck expects from such a car

    /// <summary>
    /// Metres from where the truck waits for a turn to where its trailer has passed the corner. It may have to wait before the previous
    /// junction.
    /// </summary>
    public const float TurnLength = 70;

    /// <summary>Speed in m/s at which the truck pushes cars aside. Hits cost nothing below 5 km/h.</summary>
    const float PushingSpeed = 1;

    const float StandingSpeed = 0.6f; // m/s; a slower truck counts as standing, and it stops rather than drive so slowly
    const float BlockingDistance = 8; // metres within which a car ahead blocks the truck

    /// <summary>Cosine of the largest angle between two parts of a street before its corner.</summary>
    const float SameStreet = 0.9f;

    /// <summary>Metres that the truck goes back beyond the place where it began to swing out. There it still stands askew.</summary>
    const float Straighten = 8;

    const float FreeBehind = 3; // metres that must be free behind a truck that backs out
    const float SecondsToStop = 1.2f;

    readonly Body truck;
    readonly float frontEnd;
    readonly TruckCourse course;
    readonly LaneKeeping lanes;
    readonly PilotPeopleAhead people;
    readonly PilotRoadAhead road;
    readonly PilotRightOfWay rightOfWay;
    readonly Dodging dodging;
    readonly PilotStandoff standoff;
    readonly Lingering lingering = new();

    /// <param name="tightest">Largest curvature in 1/m that the steering allows.</param>
    public TrafficSense(Body truck, float tightest, Patience patience)
    {
        this.truck = truck;
        frontEnd = VehicleBox.Of(truck).Max.Z;
        course = new TruckCourse(truck, tightest);
        lanes = new LaneKeeping(truck);
        people = new PilotPeopleAhead(truck, course, patience);
        road = new PilotRoadAhead(truck, course);
        rightOfWay = new PilotRightOfWay(truck, new TruckCourse(truck, tightest), patience);
        standoff = new PilotStandoff(patience);
        dodging = new Dodging(truck, tightest, road);
    }

    /// <summary>The highest speed in m/s at which the truck may drive now.</summary>
    public float MaxSpeed { get; private set; }
    public bool MustBrakeHard { get; private set; }

    /// <summary>True if a car won't give way, so that the truck must back a little.</summary>
    public bool MustBackOut { get; private set; }

    /// <summary>Metres that the truck has to go back to leave the others' lane, if it has swung out before a turn.</summary>
    public float MetresToLane { get; private set; }

    /// <summary>Metres to the right of the line at which the truck should drive.</summary>
    public float SideOffset => dodging.SideOffset;

    /// <summary>True while the truck pushes a car aside, which takes a while.</summary>
    public bool IsPushing => standoff.PushesOn;

    /// <param name="speed">M/s, backwards or forwards.</param>
    public bool IsFreeBehind(float speed) => road.IsFreeBehind(FreeBehind + speed * SecondsToStop);

    /// <param name="rearAxle">The point of the truck that follows the line.</param>
    public void Update(DrivingLine line, int index, Vector3 rearAxle, float speed)
    {
        var toFront = Vector3.Distance(rearAxle, truck.Transform.ToWorld(new(0, rearAxle.Y, frontEnd)));
        var past = Vector3.Dot(rearAxle - line[index], line.Direction(index));
        var front = index + (past + toFront) / DrivingLine.Spacing;
        lanes.Update(line, (int)front);
        course.Predict(line, index, rearAxle, speed, MathF.Max(speed * speed / (2 * Braking) + 15, TurnLength), SideOffset);
        road.Update(speed);
        dodging.Update(line, index, rearAxle, speed);
        people.Update(speed);
        rightOfWay.Update(line, index, rearAxle, front, speed);
        var toHold = rightOfWay.Hold is { } hold ? (hold - front) * DrivingLine.Spacing : float.PositiveInfinity;
        MetresToLane = BackToLane(line, front);
        var (metres, other) = road.Nearest;
        Wait(index, speed, metres, other);

        var speedAhead = SpeedAhead(other);
        var limit = SpeedBehind(speedAhead, metres - DistanceTo(other));
        if (standoff.PushesOn)
            limit = MathF.Max(limit, PushingSpeed);
        limit = MathF.Min(limit, people.Creeps ? PushingSpeed : SpeedFor(people.Room, BrakingForPeople));
        if (road.IsTight)
            limit = MathF.Min(limit, PushingSpeed);
        MaxSpeed = MathF.Min(limit, SpeedFor(toHold));
        var room = metres - MathF.Min(HardBrakingDistance, DistanceTo(other)) + speedAhead * speedAhead / (2 * BrakingOfOthers);
        var isCutOff = !standoff.PushesOn && road.IsCutOff;
        if (MaxSpeed < StandingSpeed || isCutOff)
            MaxSpeed = 0;
        MustBrakeHard = !standoff.PushesOn && speed > StandingSpeed && (isCutOff || IsPersonTooClose(speed) || IsTooFastFor(room, speed));
    }

    static float BackToLane(DrivingLine line, float front)
    {
        foreach (var (first, last) in line.Swings)
            if (first <= front && front <= last && Vector3.Dot(line.LaneDirection(first), line.LaneDirection((int)front)) > SameStreet)
                return (front - first) * DrivingLine.Spacing + Straighten;
        return 0;
    }

    void Wait(int index, float speed, float metres, Body? other)
    {
        var isFaced = lingering.Watch(other, truck.Host.Time.Now) && !DrivesAhead(other!);
        var isNear = metres < BlockingDistance || road.IsTight;
        MustBackOut = standoff.Update(
            truck.Host.Time.Delta,
            index,
            isNear,
            speed < StandingSpeed,
            isFaced,
            road.BlocksAnother,
            IsFreeBehind(speed));
    }

    /// <summary>Whether the truck must brake fully to stop within so many metres.</summary>
    static bool IsTooFastFor(float metres, float speed) => metres < 0 || speed * speed / (2 * FirmBraking) > metres;

    /// <summary>Whether a pedestrian is so close that the truck must brake fully.</summary>
    bool IsPersonTooClose(float speed) => !people.Creeps && IsTooFastFor(people.Room, speed);

    float DistanceTo(Body? other)
    {
        if (other is null || DrivesAhead(other))
            return Distance;
        return IsAhead(other) ? DistanceToOthers : DistanceBeside;
    }

    /// <summary>
    /// Whether a car is ahead in the same direction, so that it will leave before the truck. A car beside the truck doesn't count: the two
    /// are about to cut each other off.
    /// </summary>
    bool DrivesAhead(Body other) => IsAhead(other) && Vector3.Dot(other.Transform.Forward, truck.Transform.Forward) > 0.7f;

    bool IsAhead(Body other) => Vector3.Dot(other.Position - truck.Position, truck.Transform.Forward) > frontEnd;

    /// <summary>The speed in m/s of a car that drives ahead; 0 if the other one doesn't.</summary>
    float SpeedAhead(Body? other) =>
        other is not null && DrivesAhead(other) ? MathF.Max(0, Vector3.Dot(other.Velocity, truck.Transform.Forward)) : 0;

    /// <summary>
    /// The highest speed at which the truck can still fall back behind a car that is so many metres ahead. If that car stands, it is the
    /// speed from which the truck can stop.
    /// </summary>
    static float SpeedBehind(float carSpeed, float metres) =>
        SpeedFor(metres + carSpeed * MathF.Max(0, carSpeed / (2 * Braking) - SecondsBehind));

    static float SpeedFor(float metres, float braking = Braking) => MathF.Sqrt(2 * braking * MathF.Max(0, metres));
}
