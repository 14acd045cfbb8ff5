namespace Streethaul.Sim.Samples;

public enum NpcId
{
    Gangster = 0,
    PoliceMan = 1,
}

/// <summary>Where a character is used.</summary>
public enum NpcLocationType
{
    /// <summary>In a car a character's weapon is always visible.</summary>
    InCar = 0,
    Outside = 1,
    InHouse = 2,
}

/// <summary>Tells the key under which the factories know a character.</summary>
public interface INpcIDProvider
{
    string ID { get; }
}

/// <summary>Creates characters.</summary>
public interface INpcFactory
{
    /// <summary>Returns null for an unknown key.</summary>
    SceneObject? Get(string? npcId, Vector3 spawnPosition, Quaternion spawnRotation);
}

/// <summary>Creates the player's own character.</summary>
public interface IPlayerNpcFactory : INpcFactory;

/// <summary>Creates the members of the player's squad.</summary>
public interface IPlayerMobNpcFactory : INpcFactory;
