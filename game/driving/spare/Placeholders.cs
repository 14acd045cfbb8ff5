namespace Streethaul.Driving;

// These components only mark objects in scenes. They do nothing.

public sealed class EditorSimulationData : SceneComponent;
public sealed class RoadConstructorExample : SceneComponent;
public sealed class SaveChildrenMeshes : SceneComponent;
public sealed class SpawnPointsCalculator : SceneComponent;
