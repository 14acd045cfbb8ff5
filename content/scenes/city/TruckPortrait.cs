namespace Streethaul.Content;

/// <summary>
/// The player's truck standing in its lane with a trailer, and where it is looked at from. The origin is the middle of the street beside
/// the truck.
/// </summary>
public sealed record TruckPortrait(Vector3 Eye, Vector3 LookAt)
{
    const float Lane = 1.75f;

    public static readonly TruckPortrait
        Front = new(new(-2.8f, 2.3f, 13), new(1.2f, 3.4f, -4)),
        Behind = new(new(-2.2f, 5.6f, -25), new(0.5f, 3.4f, 4)),
        Raised = new(new(-3.4f, 4.6f, 15), new(3.5f, 3.4f, -8)),
        Side = new(new(-13, 3.6f, 16), new(0, 2.6f, -3));

    public void Fill(SceneObject street, SceneObject eye, Mesh load, eTruckPaint paint)
    {
        eye.Transform.LocalPosition = Eye;
        eye.Transform.LocalRotation = Rotations.Look(LookAt - Eye);
        TruckMaterials.PaintOf(street.Scene.Host).SetColor("_Color", PaintTable.Paints.First(p => p.paint == paint).color);
        var truck = ShownTruck.Add(street.Scene, default, 0);
        truck.Transform.SetParent(street.Transform);
        truck.Transform.LocalPosition = new(Lane, 0, 0);
        Parts.Lamps(truck, TruckLamps.Headlamps, TruckLamps.HeadHalo);
        Parts.Beam(truck, HeadlightBeam.Low);

        var trailer = Parts.Shown(truck, load, TruckMaterials.Plain, TruckShape.FifthWheel with { Y = 0 });
        Parts.Shown(trailer, TrailerLamps.Glass, TruckMaterials.Plain);
        Parts.Lamps(trailer, TrailerLamps.Tail, TrailerLamps.TailHalo);
        Parts.Bodiless(trailer, GroundShade.Trailer, TruckMaterials.Shade);
        foreach (var wheel in TrailerShape.Wheels)
            Parts.Shown(trailer, wheel.X < 0 ? WheelModel.Left : WheelModel.Right, TruckMaterials.Plain, wheel);
    }
}
