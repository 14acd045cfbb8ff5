namespace Streethaul.Sim.Samples;

/// <summary>What the player can do about cars just now.</summary>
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

/// <summary>Asks for the player to be put into a car or out of it.</summary>
public struct PlayerEnterCarStateComponent
{
    public EnterCarState EnterCarState;
}

/// <summary>A message to whoever shows the buttons. <see cref="PlayerInteractCarState.Default"/> for none.</summary>
public struct PlayerInteractCarStateComponent
{
    public PlayerInteractCarState PlayerInteractCarState;
}

/// <summary>On the player's character on foot.</summary>
public struct PlayerNpcComponent
{
    /// <summary>Of the car that he could get into; -1 for none.</summary>
    public int AvailableCarEntityIndex;

    /// <summary>The same car. Another one may have its index by the time he gets in.</summary>
    public Entity AvailableCar;
}

/// <summary>On everybody on the player's side, himself included.</summary>
public struct PlayerMobTag;

/// <summary>On those who go with the player.</summary>
public struct PlayerMobNpcComponent
{
    /// <summary>The car that he walks to; the null entity for none.</summary>
    public Entity TargetCarEntity;

    /// <summary>His place beside the player: -1 is the next one to the left, 1 to the right.</summary>
    public int SideIndex;
    public float NextUnlockTime;
    public Vector3 PreviousPlayerPosition;

    public readonly bool ShouldEnterCar => TargetCarEntity != Entity.Null;
}

/// <summary>He is sent to the player's car.</summary>
public struct NpcShouldEnterCarTag;

/// <summary>He has reached it.</summary>
public struct NpcEnterCarTag;
