namespace Streethaul.Sim.Pedestrians;

/// <summary>Says where the seats of a bench's node are. Distances are in metres.</summary>
public struct NodeSeatSettingsComponent
{
    public Vector3 InitialPosition;

    /// <summary>Seated pedestrians face along its z axis.</summary>
    public Quaternion InitialRotation;
    public int SeatsCount;

    /// <summary>Offset from the node to the middle of the row of seats.</summary>
    public Vector3 BaseOffset;
    public float SeatOffset;

    /// <summary>Distance in front of the seat at which pedestrians turn round to sit down.</summary>
    public float EnterSeatOffset;

    /// <summary>World height of a seated pedestrian's feet.</summary>
    public float SeatHeight;

    /// <summary>Has no effect.</summary>
    public bool RevertSeatDirection;
}

/// <summary>One seat of a bench. The bench's node has a buffer of these.</summary>
public struct BenchSeatElement
{
    /// <summary>The pedestrian who has reserved the seat, or none.</summary>
    public Entity Seat;
}

/// <summary>Reserves and releases the seats of a bench.</summary>
public static class BenchUtils
{
    const int NoSeat = -1;

    /// <summary>Finds the first free seat; the index is -1 if there is none. The returned entity is always null.</summary>
    public static Entity GetEmptySlot(EntityManager entities, Entity bench, out int index)
    {
        index = FindSeat(Entity.Null, entities.Buffer<BenchSeatElement>(bench));
        return Entity.Null;
    }

    public static bool EnterAnySeat(EntityManager entities, Entity bench, Entity pedestrian, out int index) =>
        EnterAnySeat(pedestrian, entities.Buffer<BenchSeatElement>(bench), out index);

    /// <summary>Reserves the first free seat.</summary>
    public static bool EnterAnySeat(Entity pedestrian, DynamicBuffer<BenchSeatElement> seats, out int index)
    {
        index = FindSeat(Entity.Null, seats);
        if (index == NoSeat)
            return false;
        seats[index].Seat = pedestrian;
        return true;
    }

    public static bool GetOut(Entity pedestrian, DynamicBuffer<BenchSeatElement> seats)
    {
        var index = FindSeat(pedestrian, seats);
        if (index == NoSeat)
            return false;
        seats[index].Seat = Entity.Null;
        return true;
    }

    public static Vector3 GetSeatPosition(int seatNumber, in NodeSeatSettingsComponent bench) =>
        PlaceOf(seatNumber, bench) with { Y = bench.SeatHeight };

    /// <summary>Returns the place in front of the seat, where pedestrians turn round to sit down.</summary>
    public static Vector3 GetEnterPosition(int seatNumber, in NodeSeatSettingsComponent bench) =>
        PlaceOf(seatNumber, bench) + Vector3.Transform(new Vector3(0, 0, bench.EnterSeatOffset), bench.InitialRotation);

    /// <summary>Releases the pedestrian's seat and place at the bench's node.</summary>
    internal static void Leave(EntityManager entities, Entity pedestrian, Entity bench)
    {
        if (!entities.Has<NodeCapacityComponent>(bench))
            return;
        ref var capacity = ref entities.Write<NodeCapacityComponent>(bench);
        capacity = capacity.Leave();
        GetOut(pedestrian, entities.Buffer<BenchSeatElement>(bench));
    }

    static Vector3 PlaceOf(int seatNumber, in NodeSeatSettingsComponent bench) => Roads.PedestrianBenchPositionHelper.GetSeatPosition(
        seatNumber, bench.SeatsCount, bench.SeatOffset, bench.InitialPosition, bench.BaseOffset, bench.InitialRotation);

    static int FindSeat(Entity holder, DynamicBuffer<BenchSeatElement> seats)
    {
        for (var i = 0; i < seats.Length; i++)
            if (seats[i].Seat == holder)
                return i;
        return NoSeat;
    }
}
