namespace Streethaul.Sim.Roads;

/// <summary>An authored part of a road network that checks and completes itself before it is turned into entities.</summary>
public interface IBakeRoad
{
    void Bake();
}
