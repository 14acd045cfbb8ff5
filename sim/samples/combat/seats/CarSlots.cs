namespace Streethaul.Sim.Samples;

/// <summary>Assigns the seats of a car to characters that get in, and counts the taken ones.</summary>
public sealed class CarSlots : SceneComponent, ICarSlots
{
    /// <summary>Solid objects that leave no room for a character who gets out.</summary>
    const int Obstacles = ~(1 << Layers.Ground | 1 << Layers.Crowd | Layers.Markers);

    const float RoomRadius = 0.4f; // metres of free space around such a character

    readonly List<Collider> inTheWay = [];
    INpcInteractCarService? npcInteractCarService;

    public CarSlot? driverSlot;

    /// <summary>All seats, including the driver's.</summary>
    public CarSlot[] carSlots = [];

    public CarSlot? DriverSlot => driverSlot;
    public int TakenSeatsCount { get; private set; }
    public int SlotCount => carSlots.Length;
    public bool HasDriver => driverSlot?.NpcInCar is not null;
    public bool HasSlots => TakenSeatsCount < SlotCount;

    public void Initialize(INpcInteractCarService npcInteractCarService) => this.npcInteractCarService = npcInteractCarService;

    /// <summary>Collects the enabled seats from the child objects. The first one is the driver's.</summary>
    public void InitSlots()
    {
        carSlots = [.. Object.GetInChildren<CarSlot>().Where(static seat => seat.Enabled)];
        driverSlot = carSlots.FirstOrDefault();
        SetUpSeats();
    }

    public CarSlot? GetSlot(int index) => carSlots.ElementAtOrDefault(index);

    /// <summary>The pose of a character that has got out of this seat.</summary>
    public bool GetSlotSpawnTransform(int slotIndex, out Vector3 position, out Quaternion rotation)
    {
        var seat = GetSlot(slotIndex);
        position = seat?.GetSpawnPosition() ?? Vector3.Zero;
        rotation = seat?.GetSpawnRotation() ?? default;
        return seat is not null;
    }

    // ---- getting in ----

    public CarSlot? EnterCar(string? npcId, SceneObject? enteredNpc, bool driver, Action<CarSlot>? onNpcEntered = null)
    {
        if (FindSeat(driver) is not { } seat || npcInteractCarService?.Enter(seat, npcId, enteredNpc, driver, onNpcEntered) is null)
            return null;
        TakenSeatsCount++;
        if (seat.NpcInCar is null)
            onNpcEntered?.Invoke(seat);
        return seat;
    }

    /// <summary>A passenger never gets the driver's seat.</summary>
    CarSlot? FindSeat(bool driver)
    {
        if (driver)
            return driverSlot is { NpcInCar: null } ? driverSlot : null;
        return HasSlots ? Array.Find(carSlots, seat => seat.NpcInCar is null && seat != driverSlot) : null;
    }

    // ---- getting out ----

    public void ExitSlot(CarSlot carSlot, Action<SceneObject?, bool>? onExit = null)
    {
        if (npcInteractCarService is null)
        {
            Log.Error($"CarSlots {Object.Name} NpcInteractCarService not found");
            return;
        }
        var npc = carSlot.NpcInCar;
        var wasDriver = carSlot.Driver;
        var door = FindFreeDoor(carSlot);
        npcInteractCarService.Exit(carSlot, npc?.ID, door.GetSpawnPosition(), door.GetSpawnRotation(), wasDriver,
            onExit is null ? null : exitedNpc => onExit(exitedNpc, wasDriver));
        npc?.Dispose();
        carSlot.NpcInCar = null;
        carSlot.EnteredSourceNpc = null;
        TakenSeatsCount--;
    }

    /// <summary>
    /// Returns the seat at whose door a character gets out. This is its own seat or, if a wall or a car blocks the door, the nearest seat
    /// with room outside.
    /// </summary>
    CarSlot FindFreeDoor(CarSlot seat) =>
        carSlots.Where(HasRoomOutside).MinBy(other => Vector3.Distance(other.GetSpawnPosition(), seat.Transform.Position)) ?? seat;

    bool HasRoomOutside(CarSlot seat)
    {
        PhysicsWorld.Of(Host).FindInBall(seat.GetSpawnPosition(), RoomRadius, inTheWay, Obstacles);
        return inTheWay.Count == 0;
    }

    public void ExitCarAll(bool includeDrive, Action<SceneObject?, bool>? onNpcExit = null)
    {
        if (npcInteractCarService is null)
            Log.Info($"CarSlots {Object.Name} NpcInteractCarService not found");
        foreach (var seat in carSlots)
            if (seat.NpcInCar is not null && (includeDrive || seat != driverSlot))
                ExitSlot(seat, onNpcExit);
    }

    public SceneObject? ExitDriver(Action<SceneObject?, bool>? onNpcExit = null)
    {
        if (driverSlot is not { NpcInCar: not null } seat)
            return null;
        var driver = seat.EnteredSourceNpc;
        ExitSlot(seat, onNpcExit);
        return driver;
    }

    // ---- life cycle ----

    protected override void Wake() => SetUpSeats();

    protected override void TurnedOff()
    {
        foreach (var seat in carSlots)
        {
            seat.NpcInCar?.Dispose();
            seat.NpcInCar = null;
        }
        TakenSeatsCount = 0;
    }

    void SetUpSeats()
    {
        for (var i = 0; i < carSlots.Length; i++)
        {
            carSlots[i].CarParent = Transform;
            carSlots[i].Index = i;
            carSlots[i].Driver = i == 0;
        }
    }
}
