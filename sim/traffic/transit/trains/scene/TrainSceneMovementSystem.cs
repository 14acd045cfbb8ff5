namespace Streethaul.Sim.Traffic;

/// <summary>Moves the scene objects of carriages along the rails. Their height isn't changed here.</summary>
[CreatedOnRequest]
[RunsIn<BeforeRigvoFixedStepGroup>]
public sealed class TrainSceneMovementSystem : CarriageMovementSystem
{
    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith(Carriages = AllCarriages().All<RigidBodyRef>().None<TrafficSceneMovementDisabled, CarLoadHullTag>());
    }

    protected override void Move(Chunk chunk)
    {
        var bodies = chunk.Read<RigidBodyRef>();
        foreach (var i in chunk)
        {
            if (bodies[i].Value is not { IsDestroyed: false } body)
                continue;
            // In a long frame, several steps are calculated before the bodies move, so each starts from the result of the last.
            var (place, facing) = body.Next;
            var (next, rotation) = Step(chunk, i, LocalTransform.At(place, facing));
            body.MoveTo(next with { Y = place.Y }, rotation);
        }
    }
}
