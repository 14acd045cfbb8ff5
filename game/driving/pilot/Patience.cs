namespace Streethaul.Driving;

/// <summary>What the truck can wait for. Each of these reasons has a clock of its own.</summary>
enum WaitsFor
{
    /// <summary>The moment when it may enter a junction, or begin a turn for which it needs more than its lane.</summary>
    Junction,

    /// <summary>Room behind a junction. Time at a red light doesn't count.</summary>
    Room,
    People,

    /// <summary>A car that stays in front of the truck, and doesn't drive ahead.</summary>
    FacingCar,

    /// <summary>A car that could drive on if the truck weren't there. All others may be waiting for it.</summary>
    BlockedCar,

    /// <summary>Any car that is in the way.</summary>
    Queue,

    /// <summary>A car that the truck pushes aside.</summary>
    PushedCar,

    /// <summary>Nothing that the truck sees, but it doesn't move.</summary>
    Nothing,
}

/// <summary>What the truck wants, until it has waited long enough for that.</summary>
enum Wish
{
    /// <summary>
    /// A gap between other cars in which it can cross a junction calmly, or at least a small one. Cars do stop for a truck that is there.
    /// </summary>
    WideGap,
    AnyGap,

    /// <summary>That no car stands where the truck swings out for a turn.</summary>
    FreeTurn,

    /// <summary>That the trailer doesn't stand in the junction before while the truck waits for the next light.</summary>
    FreeJunction,

    /// <summary>Room behind a junction for the whole truck, or at least without its trailer. Some streets are too short.</summary>
    RoomForTrailer,
    AnyRoom,

    /// <summary>Distance to people. Some can't get past the cars, and step aside only when the truck creeps on.</summary>
    DistanceToPeople,

    /// <summary>That a car which faces the truck leaves by itself. After that, the truck backs out once, and then it pushes.</summary>
    FacingCarLeaves,

    /// <summary>Its place, if a car can't drive on because of the truck. After that, the truck backs out.</summary>
    PlaceOfBlockedCar,

    /// <summary>That a queue moves. After that, the truck pushes.</summary>
    QueueMoves,

    /// <summary>That a car can be pushed aside. After that, the truck backs out, to give the car room to free itself.</summary>
    PushedCarMoves,

    /// <summary>To drive on. After that, it backs out.</summary>
    DrivesOn,
}

/// <summary>
/// Measures how long the truck has waited for each reason, and tells what it has given up by now. Those who see a reason report it here.
/// </summary>
sealed class Patience
{
    static readonly Dictionary<Wish, (WaitsFor Reason, float Seconds)> limits = new()
    {
        [Wish.WideGap] = (WaitsFor.Junction, 1.5f),
        [Wish.AnyGap] = (WaitsFor.Junction, 4),
        [Wish.FreeTurn] = (WaitsFor.Junction, 15),
        [Wish.FreeJunction] = (WaitsFor.Room, 10),
        [Wish.RoomForTrailer] = (WaitsFor.Room, 20),

        // Time at red doesn't count. The city's lights are green for 15 s of 44, so the truck drives on at the third green light. After a
        // fourth, it would count as stuck.
        [Wish.AnyRoom] = (WaitsFor.Room, 30),

        [Wish.DistanceToPeople] = (WaitsFor.People, 2),
        [Wish.FacingCarLeaves] = (WaitsFor.FacingCar, 10),
        [Wish.PlaceOfBlockedCar] = (WaitsFor.BlockedCar, 10),
        [Wish.QueueMoves] = (WaitsFor.Queue, 100),
        [Wish.PushedCarMoves] = (WaitsFor.PushedCar, 10),
        [Wish.DrivesOn] = (WaitsFor.Nothing, 2),
    };

    readonly float[] waited = new float[Enum.GetValues<WaitsFor>().Length];

    /// <param name="times">Multiplies the time that the truck waits for this.</param>
    public bool HasGivenUp(Wish wish, float times = 1)
    {
        var (reason, seconds) = limits[wish];
        return waited[(int)reason] > seconds * times;
    }

    /// <summary>Must be called in each frame in which the truck could be waiting for this.</summary>
    /// <param name="seconds">The length of the frame.</param>
    public void Note(WaitsFor reason, bool isWaiting, float seconds)
    {
        ref var clock = ref waited[(int)reason];
        clock = isWaiting ? clock + seconds : AfterWaiting(reason, clock, seconds);
    }

    /// <summary>
    /// A truck that creeps forward in between still waits at the same junction, for the same people or for the same car. So these clocks
    /// stop, until <see cref="Restart"/> is called, or run back.
    /// </summary>
    static float AfterWaiting(WaitsFor reason, float clock, float seconds) => reason switch
    {
        WaitsFor.Junction or WaitsFor.Room or WaitsFor.People => clock,
        WaitsFor.FacingCar => MathF.Max(0, clock - seconds),
        _ => 0,
    };

    public void Restart(params ReadOnlySpan<WaitsFor> reasons)
    {
        foreach (var reason in reasons)
            waited[(int)reason] = 0;
    }
}
