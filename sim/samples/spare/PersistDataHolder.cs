namespace Streethaul.Sim.Samples;

/// <summary>Makes the player's data available in a scene.</summary>
public sealed class PersistDataHolder : SceneComponent
{
    public PersistData persistData = null!;

    public PersistData PersistData => persistData;
}
