namespace Streethaul.Content;

/// <summary>A jet of water from beside the camera to the truck in the middle of the picture.</summary>
public sealed class SprayAtTruck : SceneComponent
{
    const float Speed = 22, FlightSeconds = 0.35f;
    static readonly Vector3 nozzle = new(0.55f, -0.6f, 1.2f);

    public Camera Camera = null!;
    public Transform Truck = null!;

    Particles jet = null!, mist = null!;

    protected override void Wake()
    {
        jet = Object.Add<Particles>(p =>
        {
            p.StartColor = new Color(0.85f, 0.95f, 1, 0.7f);
            p.Rate = 500;
            p.Lifetime = FlightSeconds;
            p.Velocity = new(0, 0, Speed);
            p.VelocitySpread = new(0.7f, 1.8f, 1);
            p.Size = 0.015f;
            p.EndSize = 0.035f;
            p.Streak = 0.03f;
        });
        mist = Object.Scene.Create("Mist", Object).Add<Particles>(p =>
        {
            p.StartColor = new Color(1, 1, 1, 0.16f);
            p.Rate = 160;
            p.Lifetime = 0.7f;
            p.Box = new(0.8f, 1.6f, 0.8f);
            p.Velocity = new(0, 0.3f, 0);
            p.VelocitySpread = new(1.4f, 1, 1.4f);
            p.Size = 0.06f;
            p.EndSize = 0.3f;
        });
    }

    protected override void TurnedOn()
    {
        jet.Play();
        mist.Play();
    }

    protected override void LateFrame()
    {
        var camera = Camera.Transform;
        var from = camera.ToWorld(nozzle);
        var target = camera.Position + camera.Forward * (Vector3.Distance(camera.Position, Truck.Position) - 1.5f);
        Transform.Place(from, Rotations.Look(target - from));
        mist.Transform.Position = target;
    }
}
