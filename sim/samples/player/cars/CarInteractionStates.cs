namespace Streethaul.Sim.Samples;

/// <summary>Which actions with cars are possible for the player at the moment.</summary>
public enum PlayerInteractCarState
{
    Default = 0,
    InCar = 1,
    CloseToCar = 2,
    OutOfCar = 3,
}

public enum EnterCarState
{
    Default = 0,
    Leave = -1,
    Enter = 1,
}

/// <summary>Asks for the player to get into a car or out of it.</summary>
public struct PlayerEnterCarStateComponent
{
    public EnterCarState EnterCarState;
}

/// <summary>Tells the user interface which buttons to show. With <see cref="PlayerInteractCarState.Default"/> nothing changes.</summary>
public struct PlayerInteractCarStateComponent
{
    public PlayerInteractCarState PlayerInteractCarState;
}

/// <summary>The state of the player's character while the player walks.</summary>
public struct PlayerNpcComponent
{
    /// <summary>Index of the car into which the player can get; -1 for none.</summary>
    public int AvailableCarEntityIndex;

    /// <summary>
    /// The same car as an entity. The index alone isn't enough, because another entity may get the same index before the player gets in.
    /// </summary>
    public Entity AvailableCar;
}

/// <summary>Marks all characters of the player's side, including the player.</summary>
public struct PlayerMobTag;

/// <summary>The state of a member of the player's squad.</summary>
public struct PlayerMobNpcComponent
{
    /// <summary>The car to which the character walks; Entity.Null for none.</summary>
    public Entity TargetCarEntity;

    /// <summary>The character's place beside the player: -1 is the nearest place on his left, 1 the nearest on his right.</summary>
    public int SideIndex;
    public float NextUnlockTime;
    public Vector3 PreviousPlayerPosition;

    public readonly bool ShouldEnterCar => TargetCarEntity != Entity.Null;
}

/// <summary>Marks a member of the squad that has to walk to the player's car and get in.</summary>
public struct NpcShouldEnterCarTag;

/// <summary>Marks a member of the squad that has reached the player's car.</summary>
public struct NpcEnterCarTag;
