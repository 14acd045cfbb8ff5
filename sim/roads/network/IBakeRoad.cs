namespace Streethaul.Sim.Roads;

/// <summary>An authored part of a road network that checks and completes itself before it is turned into entities.</summary>
public interface IBakeRoad
{
    void Bake();
}

/// <summary>An object of another kind that belongs to a road network and is completed together with it.</summary>
public interface ICustomObjectBake : IBakeRoad;
