namespace Streethaul.Splines.Examples.Traffic;

/// <summary>Turns its object towards a point, but never up or down.</summary>
public sealed class TrailerRotation : SceneComponent
{
    public Transform trailerPoint = null!;

    protected override void EachFrame() => Transform.Rotation = Rotations.Look((trailerPoint.Position - Transform.Position).OnGround());
}
