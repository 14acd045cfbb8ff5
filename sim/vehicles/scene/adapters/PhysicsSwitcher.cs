namespace Streethaul.Sim.Vehicles;

/// <summary>Switches the physics of all bodies of a vehicle, and puts the bodies back into their places on the vehicle.</summary>
public sealed class PhysicsSwitcher : SceneComponent
{
    /// <summary>Bodies with this in their name stay switched on, because they keep the player out of the car.</summary>
    const string Blocker = "PlayerBlocker";

    /// <summary>The first body is the vehicle itself.</summary>
    public Body[] rbs = [];
    public Collider[] colliders = [];

    readonly List<Vector3> positions = [];
    readonly List<Quaternion> rotations = [];

    public IReadOnlyList<Collider> Colliders => colliders;

    protected override void Wake()
    {
        foreach (var body in rbs.Skip(1))
        {
            positions.Add(Transform.ToLocal(body.Transform.Position));
            rotations.Add(Quaternion.Inverse(Transform.Rotation) * body.Transform.Rotation);
        }
    }

    public void Enable() => SwitchPhysics(true);
    public void Disable() => SwitchPhysics(false);

    /// <summary>The colliders of a body are switched with it.</summary>
    public void SwitchPhysics(bool isOn)
    {
        for (var i = 0; i < rbs.Length; i++)
        {
            if (i > 0 && i <= positions.Count)
                PutBack(rbs[i], i - 1);
            rbs[i].IsSimulated = isOn;
        }
    }

    void PutBack(Body body, int index)
    {
        body.Velocity = Vector3.Zero;
        body.AngularVelocity = Vector3.Zero;
        body.Place(Transform.ToWorld(positions[index]), Transform.Rotation * rotations[index]);
    }

    public void Clear()
    {
        rbs = [];
        colliders = [];
    }

    /// <summary>Finds the bodies and colliders. Call it when the object is complete.</summary>
    public void Reset()
    {
        rbs = [.. Object.GetInChildren<Body>(includeInactive: true).Where(body => !body.Object.Name.Contains(Blocker))];
        colliders = [.. Object.GetInChildren<Collider>(includeInactive: true)];
    }
}
