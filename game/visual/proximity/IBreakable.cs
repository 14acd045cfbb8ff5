namespace Streethaul.Visual;

/// <summary>A pooled thing that can be knocked over, and so has to hear when it is put up and taken away.</summary>
public interface IBreakable
{
    void Bind(SpawnPositionFeature feature);
    void ResetForPool();
}
