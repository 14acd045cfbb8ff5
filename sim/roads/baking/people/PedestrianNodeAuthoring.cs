using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Includes the pedestrian node of the same object in baking.</summary>
public sealed class PedestrianNodeAuthoring : SceneComponent;

/// <summary>For a pedestrian node at a crosswalk without lights: the paths on which pedestrians look for cars.</summary>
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
