namespace Streethaul.Sim.Samples;

/// <summary>Hands out characters who sit, by the key of those who walk.</summary>
public abstract class NpcInCarFactoryBase : NpcSceneFactoryBase<NpcInCar>, INpcInCarFactory
{
    public INpcInCar? GetNpc(string? key) => Get(key ?? "");
}

public sealed class PoliceNpcInCarFactory : NpcInCarFactoryBase;

/// <summary>The player and those who go with him.</summary>
public sealed class PlayerNpcInCarFactory : NpcInCarFactoryBase;
