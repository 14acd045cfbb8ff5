namespace Streethaul.Driving;

/// <summary>Marks a collider as a piece of a railing, which is one thing to whoever scrapes along it.</summary>
public sealed class RailingPiece : SceneComponent;
