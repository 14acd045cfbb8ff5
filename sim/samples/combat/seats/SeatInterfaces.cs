namespace Streethaul.Sim.Samples;

/// <summary>The seats of a car, for whoever gets in and out.</summary>
public interface ICarSlots
{
    /// <summary>There is a free one.</summary>
    bool HasSlots { get; }

    /// <param name="enteredNpc">Null for somebody who comes from nowhere.</param>
    /// <returns>Null if there is no seat for him.</returns>
    CarSlot? EnterCar(string? npcId, SceneObject? enteredNpc, bool driver, Action<CarSlot>? onNpcEntered = null);

    /// <param name="onNpcExit">Gets everybody who came out, and whether he drove.</param>
    void ExitCarAll(bool includeDrive, Action<SceneObject?, bool>? onNpcExit = null);
    void ExitSlot(CarSlot carSlot, Action<SceneObject?, bool>? onExit = null);

    /// <returns>Who had got in as the driver.</returns>
    SceneObject? ExitDriver(Action<SceneObject?, bool>? onNpcExit = null);
    void Initialize(INpcInteractCarService npcInteractCarService);
}

/// <summary>Somebody who sits in a car.</summary>
public interface INpcInCar : INpcIDProvider
{
    SceneObject Actor { get; }

    /// <summary>He and his weapons go back to their pools when his seat is emptied.</summary>
    bool AutoDisposeWeapon { get; set; }
    void Initialize(CarSlot carSlot);
    void Shoot(Vector3 direction);

    /// <summary>Comes to the window, or ducks away.</summary>
    void Show(bool isShowing);
    void SnapHide();
    void Dispose();
}

/// <summary>Makes characters who sit.</summary>
public interface INpcInCarFactory
{
    INpcInCar? GetNpc(string? key);
}

/// <summary>Puts characters into seats and takes them out again. The seats only say which one it is.</summary>
public interface INpcInteractCarService
{
    /// <returns>Who sits there now, or null.</returns>
    INpcInCar? Enter(CarSlot? sourceSlot, string? npcId, SceneObject? sourceNpc, bool driver, Action<CarSlot>? onEnter);

    /// <returns>Who has left.</returns>
    SceneObject? Exit(
        CarSlot sourceSlot,
        string? npcId,
        Vector3 spawnPosition,
        Quaternion spawnRotation,
        bool isDriver,
        Action<SceneObject?>? onExit);
}

/// <summary>On a character who wants to know that he has got into a car or out of it.</summary>
public interface ICustomSlotBehaviour
{
    void SwitchEnteredState(SceneObject vehicle, bool isEntered);
}
