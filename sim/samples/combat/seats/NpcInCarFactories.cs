namespace Streethaul.Sim.Samples;

/// <summary>Creates characters that sit in cars. Each has the same key as the walking character that it replaces.</summary>
public abstract class NpcInCarFactoryBase : NpcSceneFactoryBase<NpcInCar>, INpcInCarFactory
{
    public INpcInCar? GetNpc(string? key) => Get(key ?? "");
}

public sealed class PoliceNpcInCarFactory : NpcInCarFactoryBase;

/// <summary>Creates the player and the members of his squad.</summary>
public sealed class PlayerNpcInCarFactory : NpcInCarFactoryBase;
