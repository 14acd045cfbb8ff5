namespace Streethaul.Sim.Traffic;

/// <summary>Files all cars by path, then finds out for each of them what it has to slow down for.</summary>
[RunsIn<TrafficSimulationGroup>]
public sealed partial class TrafficObstacleSystem : EntitySystem
{
    /// <summary>Where all cars are, for everybody who runs later in the frame. On one entity of the world.</summary>
    public struct Singleton
    {
        public CarHashMap CarHashMap;
        public CarObstacleHashMap CarObstacleHashMap;
    }

    protected override void OnUpdate() { }
}
