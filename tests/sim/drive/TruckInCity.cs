/*
 * Builds the scene that several tests share and returns its truck, which is created in the load
 * callback and handed out through a captured variable. Callers add the roads themselves.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;

namespace Streethaul.Tests.Sim;

/// <summary>The player's truck on plain ground, in a city that has no roads yet.</summary>
static class TruckInCity
{
    public static SceneObject Load(Host host, Vector3 place = default, float yaw = 0)
    {
        SceneObject truck = null!;
        host.Load("Town", s =>
        {
            var ground = s.Create("ground");
            ground.Layer = Layers.Ground;
            ground.Transform.Position = new Vector3(0, -1, 0);
            // The box is 2 m high with its centre at -1, so its top lies at height 0.
            ground.Add<BoxCollider>(c => c.Size = new Vector3(4000, 2, 4000));
            truck = s.Create(PlayerTruck.Template);
            truck.Transform.Place(place, Rotations.Yaw(yaw));
            PlayerVehicleEntities.AddTruck(truck);
            SimulatedAreaCentre.Add(s, truck);
            DriveCity.Add(s, truck);
        });
        return truck;
    }
}
