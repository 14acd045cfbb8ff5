using System.Numerics;

namespace Streethaul.Shell;

/// <summary>Converts coordinates in degrees to positions in the scene.</summary>
public sealed class GameSimulationOperations
{
    public Vector3[] Simulation_TranslateCoordinatesToWorld(Vector2d[] coordinates) =>
        Simulation_TranslateCoordinatesToWorld(coordinates, TileData.ReferencePoint);

    public Vector3[] Simulation_TranslateCoordinatesToWorld(Vector2d[] coordinates, Vector3 referencePoint) =>
        Array.ConvertAll(coordinates, new SceneOrigin(referencePoint).ToScene);
}
