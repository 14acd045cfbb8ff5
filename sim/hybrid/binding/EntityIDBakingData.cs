namespace Streethaul.Sim.Hybrid;

/// <summary>The id by which scene objects refer to the entity.</summary>
[BakingOnly]
public struct EntityIDBakingData
{
    public int Value;
}
