namespace Streethaul.Content;

/// <summary>Jets of water from beside the camera to the part of the truck that is in the middle of the picture.</summary>
public sealed class SprayAtTruck : Particles
{
    const float Speed = 22;

    /// <summary>Metres from the truck's middle to its side.</summary>
    const float ToSide = 1.3f;

    /// <summary>Close to the middle of the picture, so that the water stays in the middle where the truck's surface is near.</summary>
    static readonly Vector3 nozzle = new(0.25f, -0.6f, 1.2f);

    public Camera Camera = null!;
    public Transform Truck = null!;

    Particles mist = null!;

    /// <summary>Runs after the camera has moved.</summary>
    public override int Order => 3000;

    protected override void Wake()
    {
        StartColor = new Color(0.85f, 0.95f, 1, 0.7f);
        Rate = 500;
        Velocity = new(0, 0, Speed);
        VelocitySpread = new(1.3f, 4.2f, 1);
        Size = 0.015f;
        EndSize = 0.035f;
        Streak = 0.03f;
        // It is the camera that turns and not the truck. Water that didn't turn with it would fly past the truck.
        MovesWithObject = true;
        mist = Object.Scene.Create("Mist", Object).Add<Particles>(p =>
        {
            p.StartColor = new Color(1, 1, 1, 0.16f);
            p.Rate = 160;
            p.Lifetime = 0.7f;
            p.Box = new(0.8f, 2.4f, 0.8f);
            p.Velocity = new(0, 0.3f, 0);
            p.VelocitySpread = new(1.4f, 1, 1.4f);
            p.Size = 0.06f;
            p.EndSize = 0.3f;
            p.MovesWithObject = true;
        });
    }

    protected override void TurnedOn()
    {
        base.TurnedOn();
        Play();
        mist.Play();
    }

    protected override void LateFrame()
    {
        Aim();
        base.LateFrame();
    }

    void Aim()
    {
        var camera = Camera.Transform;
        var from = camera.ToWorld(nozzle);
        var distance = Vector3.Distance(camera.Position, Truck.Position);
        var target = camera.Position + camera.Forward * (distance - ToSide);
        Transform.Place(from, Rotations.Look(target - from));
        // Drops that meet no side, such as those above the frame, end in the middle of the truck.
        Lifetime = distance / Speed;
        mist.Transform.Position = target;
    }
}
