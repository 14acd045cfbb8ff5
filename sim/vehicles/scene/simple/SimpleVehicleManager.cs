/*
 * Casts one ray per car to set IsGrounded, by which the car's TickFixed chooses between ground
 * forces and air damping.
 */
namespace Streethaul.Sim.Vehicles;

/// <summary>Updates all <see cref="SimpleVehicleController"/>s.</summary>
public sealed class SimpleVehicleManager : VehicleManager<SimpleVehicleManager, SimpleVehicleController>
{
    protected override void CastRays()
    {
        var physics = PhysicsWorld.Of(Host);
        foreach (var vehicle in vehicles)
        {
            // Follows the body's tilt, so an overturned car casts upwards.
            var down = -Vector3.Transform(Vector3.UnitY, vehicle.rb!.Rotation);
            vehicle.IsGrounded = physics.Raycast(vehicle.RaycastOrigin, down, vehicle.groundCheckDistance, out _, vehicle.groundLayers);
        }
    }
}
