namespace Streethaul.Splines.Examples.Traffic;

/// <summary>Rotates its object towards a point, but only about the vertical axis.</summary>
public sealed class TrailerRotation : SceneComponent
{
    public Transform trailerPoint = null!;

    protected override void EachFrame() => Transform.Rotation = Rotations.Look((trailerPoint.Position - Transform.Position).OnGround());
}
