namespace Streethaul.Content;

/// <summary>The player's truck as something to look at: it wears his paint and dirt but doesn't drive.</summary>
static class ShownTruck
{
    public static SceneObject Add(Scene scene, Vector3 place, float heading)
    {
        var truck = scene.Create("Truck");
        truck.Transform.Place(place, Rotations.Yaw(heading));
        var paint = TruckMaterials.PaintOf(scene.Host);
        Parts.Shown(truck, TruckModel.Body, paint);
        Parts.Shown(truck, TruckModel.Windows, TruckMaterials.GlassOf(scene.Host));
        Parts.Shown(truck, TruckLamps.Glass, TruckMaterials.Plain);
        Parts.Shown(truck, WheelModel.Left, TruckMaterials.Plain, TruckShape.Wheels[0]);
        Parts.Shown(truck, WheelModel.Right, TruckMaterials.Plain, TruckShape.Wheels[1]);
        Parts.Shown(truck, WheelModel.TwinLeft, TruckMaterials.Plain, TruckShape.Wheels[2]);
        Parts.Shown(truck, WheelModel.TwinRight, TruckMaterials.Plain, TruckShape.Wheels[3]);
        Parts.Bodiless(truck, GroundShade.Truck, TruckMaterials.Shade);
        return truck;
    }
}
