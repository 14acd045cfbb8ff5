namespace Streethaul.Geometry;

/// <summary>Marks a scene object that is used to try out geometry. It has no function.</summary>
public sealed class PolygonProcessing : SceneComponent;
