using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>A car that stands in its lane for good. It isn't part of the traffic, so other cars must detect it as an obstacle.</summary>
static class BrokenDownCar
{
    public static SceneObject Place(SceneObject parent, Vector3 position, float yaw)
    {
        var kind = CarKinds.Of(CarModels.Hatchback);
        var car = parent.Scene.Create("Broken-down car", parent);
        car.Layer = Layers.Trailer; // the layer of obstacles
        car.Transform.Place(position, Rotations.Yaw(yaw));
        var shown = new ShownCar(car, kind.Model, kind.PaintFor(4));
        foreach (var lamp in shown.LeftBlinkers.Concat(shown.RightBlinkers))
            lamp.SetActive(true);

        var body = kind.Model.Body.Bounds;
        Parts.AddBox(car, body);
        car.Add<CopyTransformFromSceneObjectAuthoring>();
        car.Add<BoundsRuntimeAuthoring>(b =>
        {
            b.boundsSize = body.Size;
            b.boundsCenter = body.Center;
        });
        car.Add<TrafficObstacleRuntimeAuthoring>(o => o.obstacleType = TrafficObstacleType.Static);
        car.Add<HybridEntityRuntimeAuthoring>(e =>
        {
            e.CustomDispose = true;
            e.AddHybridComponent<CustomRaycastTargetHybridComponent>();
        });
        return car;
    }
}
