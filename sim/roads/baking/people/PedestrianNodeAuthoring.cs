using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets the pedestrian node of the same object be baked.</summary>
public sealed class PedestrianNodeAuthoring : SceneComponent;

/// <summary>On a pedestrian node of a crossing without lights: the paths on which people look out for cars.</summary>
public sealed class PedestrianCrosswalkNodeAuthoring : SceneComponent
{
    public List<Path> paths = [];

    public void AddPath(Path path)
    {
        if (!paths.Contains(path))
            paths.Add(path);
    }

    public void RemovePath(Path path) => paths.Remove(path);
}
