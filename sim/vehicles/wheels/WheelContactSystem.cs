/*
 * Casts from each suspension's origin, as VehicleToWheelsSystem left it in WheelInput, against the
 * wheel's up direction, and stores the result in WheelContact. The wheel simulation turns the
 * measured length into spring force, and VehicleApplyImpulseSystem pushes the car at the stored
 * point. Each wheel writes only its own contact and merely reads its car, so chunks can run in
 * parallel.
 */
namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>Finds the ground under each wheel.</summary>
[CreatedOnRequest]
[RunsIn<RaycastGroup>]
public sealed class WheelContactSystem : EntitySystem, IChunkJob
{
    /// <summary>Turns an upright cylinder on its side, like a wheel.</summary>
    static readonly Quaternion lying = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2);

    Query wheels = null!;
    PhysicsWorld physics = null!;

    protected override void OnCreate()
    {
        wheels = Entities.Query().All<Wheel, WheelInput, WheelContact>();
        RunsOnlyWith(wheels);
    }

    protected override void OnStartRunning() => physics = PhysicsWorld.Of(World.Host!);

    protected override void OnUpdate() => wheels.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var data = chunk.Read<Wheel>();
        var inputs = chunk.Read<WheelInput>();
        var contacts = chunk.Write<WheelContact>();
        foreach (var i in chunk)
            FindGround(data[i], inputs[i], ref contacts[i]);
    }

    void FindGround(in Wheel wheel, in WheelInput input, ref WheelContact contact)
    {
        // While the car's physics is off, its wheels count as on the ground, with relaxed springs.
        if (!Entities.TryRead(wheel.VehicleEntity, out PhysicsWorldIndex index) || index != PhysicsWorldIndex.Simulated)
        {
            contact.IsInContact = true;
            // The unloaded length makes the spring force 0, so the simulation stops before the
            // tyre. Point and Normal keep their old values.
            contact.CurrentSuspensionLength = wheel.SuspensionLength;
            return;
        }
        contact.IsInContact = Cast(wheel, input, out var hit, out var length);
        contact.CurrentSuspensionLength = length;
        // After a miss, Point and Normal are those of an earlier hit, so readers have to check
        // IsInContact first.
        if (!contact.IsInContact)
            return;
        contact.Point = hit.Point;
        contact.Normal = hit.Normal;
    }

    /// <param name="length">The distance from the suspension's origin to the wheel's centre.</param>
    bool Cast(in Wheel wheel, in WheelInput input, out RayHit hit, out float length)
    {
        var from = input.LocalToWorld.Position;
        // The ray has to reach the ground, one radius beyond the wheel's centre, while the
        // cylinder starts at the centre. A normal that isn't a number counts as a miss, because it
        // would spread into the impulses.
        var isHit = wheel.CastType == CastType.Ray
            ? physics.Raycast(from, -input.Up, wheel.SuspensionLength + wheel.Radius, out hit, wheel.CastFilter)
                && !float.IsNaN(hit.Normal.X)
            : physics.CastCylinder(
                from,
                wheel.Radius,
                wheel.Width,
                input.LocalToWorld.Rotation * lying,
                -input.Up,
                wheel.SuspensionLength,
                out hit,
                wheel.CastFilter);
        // With a radius of 0.3, a ray hit at 0.6 gives a length of 0.3. A hit nearer than the
        // radius gives a negative length.
        length = !isHit ? wheel.SuspensionLength
            : wheel.CastType == CastType.Ray ? hit.Distance - wheel.Radius
            : hit.Distance;
        return isHit;
    }
}
