namespace Streethaul.Sim.Samples;

public enum NpcId
{
    Gangster = 0,
    PoliceMan = 1,
}

/// <summary>Where a character lives.</summary>
public enum NpcLocationType
{
    /// <summary>His weapon is always seen.</summary>
    InCar = 0,
    Outside = 1,
    InHouse = 2,
}

/// <summary>Tells by which key the factories know a character.</summary>
public interface INpcIDProvider
{
    string ID { get; }
}

/// <summary>Makes characters.</summary>
public interface INpcFactory
{
    /// <summary>Null for a key that it doesn't know.</summary>
    SceneObject? Get(string? npcId, Vector3 spawnPosition, Quaternion spawnRotation);
}

/// <summary>Makes the player's own character.</summary>
public interface IPlayerNpcFactory : INpcFactory;

/// <summary>Makes those who go with the player.</summary>
public interface IPlayerMobNpcFactory : INpcFactory;
