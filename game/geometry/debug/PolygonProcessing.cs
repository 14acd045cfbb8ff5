namespace Streethaul.Geometry;

/// <summary>Marks an object of a scene for trying out geometry. It does nothing.</summary>
public sealed class PolygonProcessing : SceneComponent;
