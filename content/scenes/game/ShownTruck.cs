/*
 * Puts the truck together as one scene object from ready meshes, the body in the paint that
 * belongs to the scene's host and the other parts in materials without it. The caller gets the
 * object back already placed, with the parts added to it.
 */
namespace Streethaul.Content;

/// <summary>A model of the player's truck that can't drive. It shows the truck's current paint and dirt.</summary>
static class ShownTruck
{
    public static SceneObject Add(Scene scene, Vector3 place, float heading)
    {
        var truck = scene.Create("Truck");
        truck.Transform.Place(place, Rotations.Yaw(heading));
        Parts.AddMesh(truck, TruckModel.Body, TruckMaterials.PaintOf(scene.Host));
        var unpainted = TruckMaterials.UnpaintedOf(scene.Host);
        Parts.AddMesh(truck, TruckModel.Windows, unpainted);
        Parts.AddMesh(truck, TruckLamps.Glass, unpainted);
        // Mesh and place must match: places 0 and 1 take the single wheels, left then right, and 2
        // and 3 the twin ones.
        Parts.AddMesh(truck, WheelModel.Left, unpainted, TruckShape.Wheels[0]);
        Parts.AddMesh(truck, WheelModel.Right, unpainted, TruckShape.Wheels[1]);
        Parts.AddMesh(truck, WheelModel.TwinLeft, unpainted, TruckShape.Wheels[2]);
        Parts.AddMesh(truck, WheelModel.TwinRight, unpainted, TruckShape.Wheels[3]);
        Parts.AddShadowless(truck, GroundShade.Truck, TruckMaterials.Shade);
        return truck;
    }
}
