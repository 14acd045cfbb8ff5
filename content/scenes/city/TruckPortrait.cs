namespace Streethaul.Content;

/// <summary>
/// The player's truck and a trailer on the right-hand lane, seen by a camera that looks from one point to another. Both points are relative
/// to the middle of the street beside the truck.
/// </summary>
public sealed record TruckPortrait(Vector3 CameraPosition, Vector3 LookAt)
{
    const float LaneOffset = 1.75f;

    public static readonly TruckPortrait
        Front = new(new(-2.8f, 2.3f, 13), new(1.2f, 3.4f, -4)),
        Behind = new(new(-2.2f, 5.6f, -25), new(0.5f, 3.4f, 4)),
        Raised = new(new(-3.4f, 4.6f, 15), new(3.5f, 3.4f, -8)),
        Side = new(new(-13, 3.6f, 16), new(0, 2.6f, -3));

    public void Fill(SceneObject street, SceneObject camera, Mesh load, eTruckPaint paint)
    {
        camera.Transform.LocalPosition = CameraPosition;
        camera.Transform.LocalRotation = Rotations.Look(LookAt - CameraPosition);
        TruckMaterials.PaintOf(street.Scene.Host).SetColor("_Color", PaintTable.Paints.First(p => p.paint == paint).color);
        var truck = ShownTruck.Add(street.Scene, default, 0);
        truck.Transform.SetParent(street.Transform);
        truck.Transform.LocalPosition = new(LaneOffset, 0, 0);
        Parts.AddLamps(truck, TruckLamps.Headlamps, TruckLamps.HeadHalo);
        Parts.AddBeam(truck, HeadlightBeam.Low);

        var trailer = Parts.AddMesh(truck, load, TruckMaterials.Plain, TruckShape.FifthWheel with { Y = 0 });
        Parts.AddMesh(trailer, TrailerLamps.Glass, TruckMaterials.Plain);
        Parts.AddLamps(trailer, TrailerLamps.Tail, TrailerLamps.TailHalo);
        Parts.AddShadowless(trailer, GroundShade.Trailer, TruckMaterials.Shade);
        foreach (var wheel in TrailerShape.Wheels)
            Parts.AddMesh(trailer, wheel.X < 0 ? WheelModel.Left : WheelModel.Right, TruckMaterials.Plain, wheel);
    }
}
