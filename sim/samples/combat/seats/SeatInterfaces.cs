namespace Streethaul.Sim.Samples;

/// <summary>The seats of a car, through which characters get in and out.</summary>
public interface ICarSlots
{
    /// <summary>Whether a seat is free.</summary>
    bool HasSlots { get; }

    /// <param name="enteredNpc">The walking character that gets in. With null, the character is created in its seat.</param>
    /// <returns>Null if there is no free seat.</returns>
    CarSlot? EnterCar(string? npcId, SceneObject? enteredNpc, bool driver, Action<CarSlot>? onNpcEntered = null);

    /// <param name="onNpcExit">Called for every character that gets out, with the information whether it was the driver.</param>
    void ExitCarAll(bool includeDrive, Action<SceneObject?, bool>? onNpcExit = null);
    void ExitSlot(CarSlot carSlot, Action<SceneObject?, bool>? onExit = null);

    /// <returns>The walking character that had got in as the driver.</returns>
    SceneObject? ExitDriver(Action<SceneObject?, bool>? onNpcExit = null);
    void Initialize(INpcInteractCarService npcInteractCarService);
}

/// <summary>A character that sits in a car.</summary>
public interface INpcInCar : INpcIDProvider
{
    SceneObject Actor { get; }

    /// <summary>Whether the character and its weapons return to their pools when it leaves the seat.</summary>
    bool AutoDisposeWeapon { get; set; }
    void Initialize(CarSlot carSlot);
    void Shoot(Vector3 direction);

    /// <summary>Makes the character lean out of the window, or duck.</summary>
    void Show(bool isShowing);
    void SnapHide();
    void Dispose();
}

/// <summary>Creates characters that sit in cars.</summary>
public interface INpcInCarFactory
{
    INpcInCar? GetNpc(string? key);
}

/// <summary>Puts characters into the seats of cars, and takes them out again.</summary>
public interface INpcInteractCarService
{
    /// <returns>The character that now sits there, or null.</returns>
    INpcInCar? Enter(CarSlot? sourceSlot, string? npcId, SceneObject? sourceNpc, bool driver, Action<CarSlot>? onEnter);

    /// <returns>The character that got out.</returns>
    SceneObject? Exit(
        CarSlot sourceSlot,
        string? npcId,
        Vector3 spawnPosition,
        Quaternion spawnRotation,
        bool isDriver,
        Action<SceneObject?>? onExit);
}

/// <summary>Told when its character gets into a car or out of it.</summary>
public interface ICustomSlotBehaviour
{
    void SwitchEnteredState(SceneObject vehicle, bool isEntered);
}
