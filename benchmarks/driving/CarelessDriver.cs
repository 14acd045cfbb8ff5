using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>
/// Drives the route of the job along the pavement, through all props. When the truck gets stuck, reverses with the wheels straight or fully
/// turned, and then keeps to the street for a moment, like an impatient player.
/// </summary>
sealed class CarelessDriver : IDisposable
{
    const float SpeedKmh = 45, StandsKmh = 1;

    /// <summary>Metres from the middle of the street. The truck's left wheels run along the kerb.</summary>
    const float OnPavement = StreetPieces.HalfAsphalt + TruckShape.HalfWidth;

    const float Patience = 1; // seconds for which the stuck driver waits before he reverses
    const float BackingSeconds = 3;
    const float WarnedSeconds = 3; // for which he then stays off the pavement

    /// <summary>The truck counts as free once it is this many metres from where it was held.</summary>
    const float Free = 2;

    const int PointsAhead = 6;
    const float FullLock = 45;

    readonly PalloweCarController truck;
    readonly PilotGamepad stick;
    readonly Random random = new(1);
    readonly List<(float, string)> past = [];
    Vector3[] route = [];
    DrivingLine? line;
    int at;
    Vector3 place;
    float held, halted, backing, backingSteer, warned;
    string lastHit = "", heldAt = "";

    public CarelessDriver(Host host)
    {
        truck = host.FindAll<PalloweCarController>().Single();
        stick = new PilotGamepad(host.Input);
        truck.Get<Autopilot>()!.Enabled = false;
        truck.Get<JobPilot>()!.Enabled = false;
        truck.Get<Driving.DriveWatch>()!.Enabled = false;
        truck.Object.Get<BackOnTheRoad>()!.WasPutBack += () => TimesTowed++;
    }

    public int TimesTowed { get; private set; }

    /// <summary>
    /// The seconds that the truck needed for each two metres, with the place and what it hit last. Many seconds mean that it was stuck. The
    /// last entry isn't finished.
    /// </summary>
    public IEnumerable<(float Seconds, string Place)> Held => [.. past, Present];

    (float, string) Present => (held, $"{heldAt} {lastHit}");

    public void Drive(float seconds)
    {
        Follow(Game.Instance.Player.playerCacheData.CurrentRouteWorld);
        Watch(seconds);
        if (line is null)
            return;
        at = line.Nearest(truck.Transform.Position, at);
        if (backing > 0)
            GoBack(seconds);
        else
            DriveForwards(seconds);
    }

    void Follow(Vector3[] newRoute)
    {
        if (newRoute == route)
            return;
        route = newRoute;
        line = route.Length > 1 ? new DrivingLine(route, OnPavement, hasTrailer: false) : null;
        at = line?.Nearest(truck.Transform.Position) ?? 0;
    }

    void Watch(float seconds)
    {
        held += seconds;
        if (CollisionPenaltyHandler.Instance is { recentCollisions.Count: > 0 } handler)
            lastHit = handler.recentCollisions.MaxBy(static hit => hit.Value).Key.Object.Name;
        if (Vector3.Distance(truck.Transform.Position, place) < Free)
            return;
        past.Add(Present);
        held = 0;
        place = truck.Transform.Position;
        heldAt = $"{TileData.Origin.ToCoordinate(place)}";
    }

    void DriveForwards(float seconds)
    {
        Shift(AutomaticGears.Drive);
        warned -= seconds;
        stick.Set(GamepadAxis.LeftX, SteerTo(warned > 0 ? line!.Street(at + PointsAhead) : line![at + PointsAhead]));
        stick.Set(GamepadAxis.RightTrigger, truck.currentSpeed < SpeedKmh ? 1 : 0);
        halted = MathF.Abs(truck.currentSpeed) < StandsKmh ? halted + seconds : 0;
        if (halted < Patience)
            return;
        halted = 0;
        backing = BackingSeconds;
        warned = WarnedSeconds;
        backingSteer = random.Next(-1, 2);
    }

    void GoBack(float seconds)
    {
        Shift(AutomaticGears.Reverse);
        stick.Set(GamepadAxis.LeftX, backingSteer);
        stick.Set(GamepadAxis.RightTrigger, 1);
        backing -= seconds;
    }

    void Shift(AutomaticGears gear)
    {
        stick.Tap(GamepadButton.RightShoulder, truck.currentGear < gear);
        stick.Tap(GamepadButton.LeftShoulder, truck.currentGear > gear);
    }

    float SteerTo(Vector3 goal)
    {
        var to = truck.Transform.ToLocal(goal);
        return Math.Clamp(Rotations.Degrees(MathF.Atan2(to.X, to.Z)) / FullLock, -1, 1);
    }

    public void Dispose() => stick.Remove();
}
