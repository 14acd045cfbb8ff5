using Streethaul.Sim;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>Keeps cars from starting near its object, where the camera would show how they appear.</summary>
sealed class NoNewCars : SceneComponent
{
    /// <summary>In metres.</summary>
    public float Radius;

    protected override void FirstFrame() =>
        DefaultWorldHolder.Of(Host).GetOrCreate<TrafficSpawnerSystem>().KeptFree.Add(new(Transform.Position, Radius));
}
