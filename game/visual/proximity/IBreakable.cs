namespace Streethaul.Visual;

/// <summary>A pooled object that can be knocked over, so it must know when it is placed and when it returns to the pool.</summary>
public interface IBreakable
{
    void Bind(SpawnPositionFeature feature);
    void ResetForPool();
}
