namespace Streethaul.Content;

/// <summary>A jet of water from beside the viewer to the middle of the picture.</summary>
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
            (p.StartColor, p.Rate, p.Lifetime) = (new Color(0.85f, 0.95f, 1, 0.7f), 500, FlightSeconds);
            (p.Velocity, p.VelocitySpread, p.Size, p.EndSize, p.Streak) = (new(0, 0, Speed), new(0.7f, 1.8f, 1), 0.015f, 0.035f, 0.03f);
        });
        mist = Object.Scene.Create("Mist", Object).Add<Particles>(p =>
        {
            (p.StartColor, p.Rate, p.Lifetime) = (new Color(1, 1, 1, 0.16f), 160, 0.7f);
            (p.Box, p.Velocity, p.VelocitySpread, p.Size, p.EndSize) = (new(0.8f, 1.6f, 0.8f), new(0, 0.3f, 0), new(1.4f, 1, 1.4f), 0.06f, 0.3f);
        });
    }

    protected override void TurnedOn()
    {
        jet.Play();
        mist.Play();
    }

    protected override void LateFrame()
    {
        var eye = Camera.Transform;
        var from = eye.ToWorld(nozzle);
        var target = eye.Position + eye.Forward * (Vector3.Distance(eye.Position, Truck.Position) - 1.5f);
        Transform.Place(from, Rotations.Look(target - from));
        mist.Transform.Position = target;
    }
}
