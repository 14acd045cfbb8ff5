namespace Streethaul.Content;

/// <summary>A model of the player's truck that can't drive. It shows the truck's current paint and dirt.</summary>
static class ShownTruck
{
    public static SceneObject Add(Scene scene, Vector3 place, float heading)
    {
        var truck = scene.Create("Truck");
        truck.Transform.Place(place, Rotations.Yaw(heading));
        var paint = TruckMaterials.PaintOf(scene.Host);
        Parts.AddMesh(truck, TruckModel.Body, paint);
        var glass = TruckMaterials.GlassOf(scene.Host);
        Parts.AddMesh(truck, TruckModel.Windows, glass);
        Parts.AddMesh(truck, TruckLamps.Glass, glass);
        Parts.AddMesh(truck, WheelModel.Left, glass, TruckShape.Wheels[0]);
        Parts.AddMesh(truck, WheelModel.Right, glass, TruckShape.Wheels[1]);
        Parts.AddMesh(truck, WheelModel.TwinLeft, glass, TruckShape.Wheels[2]);
        Parts.AddMesh(truck, WheelModel.TwinRight, glass, TruckShape.Wheels[3]);
        Parts.AddShadowless(truck, GroundShade.Truck, TruckMaterials.Shade);
        return truck;
    }
}
