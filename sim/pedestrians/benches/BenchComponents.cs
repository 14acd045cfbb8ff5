namespace Streethaul.Sim.Pedestrians;

/// <summary>On the node of a bench: where its seats are. Distances in metres.</summary>
public struct NodeSeatSettingsComponent
{
    public Vector3 InitialPosition;

    /// <summary>People on the bench look along its z axis.</summary>
    public Quaternion InitialRotation;
    public int SeatsCount;

    /// <summary>From the node to the middle of the seats.</summary>
    public Vector3 BaseOffset;
    public float SeatOffset;

    /// <summary>How far before the seat people turn round to sit down.</summary>
    public float EnterSeatOffset;

    /// <summary>Of somebody's feet, above the world's zero.</summary>
    public float SeatHeight;
    public bool RevertSeatDirection;
}

/// <summary>In the buffer of a bench's node: one seat, and who holds it.</summary>
public struct BenchSeatElement
{
    public Entity Seat;
}

/// <summary>People take seats and leave them.</summary>
public static class BenchUtils
{
    const int NoSeat = -1;

    public static Entity GetEmptySlot(EntityManager entities, Entity bench, out int index)
    {
        index = FindSeat(Entity.Null, entities.Buffer<BenchSeatElement>(bench));
        return Entity.Null;
    }

    public static bool EnterAnySeat(EntityManager entities, Entity bench, Entity pedestrian, out int index) =>
        EnterAnySeat(pedestrian, entities.Buffer<BenchSeatElement>(bench), out index);

    /// <summary>The first that is free.</summary>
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
        int index = FindSeat(pedestrian, seats);
        if (index == NoSeat)
            return false;
        seats[index].Seat = Entity.Null;
        return true;
    }

    public static Vector3 GetSeatPosition(int seatNumber, in NodeSeatSettingsComponent bench) =>
        PlaceOf(seatNumber, bench) with { Y = bench.SeatHeight };

    /// <summary>Before the seat.</summary>
    public static Vector3 GetEnterPosition(int seatNumber, in NodeSeatSettingsComponent bench) =>
        PlaceOf(seatNumber, bench) + Vector3.Transform(new Vector3(0, 0, bench.EnterSeatOffset), bench.InitialRotation);

    /// <summary>Gives the seat back, and the bench its free place.</summary>
    internal static void Leave(EntityManager entities, Entity pedestrian, Entity bench)
    {
        if (!entities.Has<NodeCapacityComponent>(bench))
            return;
        ref NodeCapacityComponent capacity = ref entities.Write<NodeCapacityComponent>(bench);
        capacity = capacity.Leave();
        GetOut(pedestrian, entities.Buffer<BenchSeatElement>(bench));
    }

    static Vector3 PlaceOf(int seatNumber, in NodeSeatSettingsComponent bench) => Roads.PedestrianBenchPositionHelper.GetSeatPosition(
        seatNumber, bench.SeatsCount, bench.SeatOffset, bench.InitialPosition, bench.BaseOffset, bench.InitialRotation);

    static int FindSeat(Entity holder, DynamicBuffer<BenchSeatElement> seats)
    {
        for (int i = 0; i < seats.Length; i++)
            if (seats[i].Seat == holder)
                return i;
        return NoSeat;
    }
}
