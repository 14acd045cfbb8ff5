/*
 * Poses the visible wheels from the data that the wheel simulation keeps in their components.
 * OnUpdate passes the system itself as the parallel job, so Execute must keep its working data in
 * locals, not in fields.
 */
namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>Moves each visible wheel to the end of its spring, and applies its steering and rotation.</summary>
[CreatedOnRequest]
[RunsIn<BeforeTransformGroup>]
public sealed class WheelTransformSystem : EntitySystem, IChunkJob
{
    Query wheels = null!;

    protected override void OnCreate()
    {
        wheels = Entities.Query().All<WheelHandlingTag, WheelInput, WheelContact, WheelOutput>().All<WheelOrigin, LocalTransform>();
        RunsOnlyWith(wheels);
    }

    protected override void OnUpdate() => wheels.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var inputs = chunk.Read<WheelInput>();
        var contacts = chunk.Read<WheelContact>();
        var outputs = chunk.Read<WheelOutput>();
        var origins = chunk.Read<WheelOrigin>();
        var transforms = chunk.Write<LocalTransform>();
        foreach (var i in chunk)
        {
            var suspension = inputs[i].LocalTransform;
            var up = Vector3.Transform(Vector3.UnitY, suspension.Rotation);
            // The offset turns a position in the car's space into one in the wheel's own parent,
            // which LocalTransform needs.
            transforms[i].Position = suspension.Position - up * contacts[i].CurrentSuspensionLength - origins[i].Offset;
            // The right factor is applied first, so the wheel rolls about its own axle before it
            // is steered.
            transforms[i].Rotation =
                suspension.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitX, origins[i].InversionValue * outputs[i].Rotation);
        }
    }
}
