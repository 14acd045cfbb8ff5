namespace Streethaul.Splines.Examples.Traffic;

/// <summary>A vehicle whose trailer always faces the point where it is attached.</summary>
public sealed class VehicleAndTrailer : Vehicle
{
    public Transform trailer = null!, trailerAnchor = null!;

    protected override void EachFrame()
    {
        base.EachFrame();
        trailer.LookAt(trailerAnchor.Position);
    }
}
