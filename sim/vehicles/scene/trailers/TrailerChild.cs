namespace Streethaul.Sim.Vehicles;

/// <summary>The trailer in a scene object that consists of a car and its trailer.</summary>
public sealed class TrailerChild : SceneComponent
{
    public Body? rb;
    public Collider? col;
    public BallJoint? joint;

    /// <summary>The position of the hitch.</summary>
    public Transform? anchor;

    Vector3 localPosition;
    Quaternion localRotation;

    public Body? Rb { get => rb; set => rb = value; }
    public Collider? Col { get => col; set => col = value; }
    public BallJoint? Joint { get => joint; set => joint = value; }
    public Transform? Anchor { get => anchor; set => anchor = value; }

    protected override void Wake()
    {
        localPosition = Transform.LocalPosition;
        localRotation = Transform.LocalRotation;
    }

    /// <summary>Puts the trailer back to its original position behind the car, at rest.</summary>
    public void RestorePosition()
    {
        if (rb is not null)
        {
            rb.Velocity = Vector3.Zero;
            rb.AngularVelocity = Vector3.Zero;
        }
        Transform.LocalPosition = localPosition;
        Transform.LocalRotation = localRotation;
    }

    /// <summary>Joins car and trailer at the hitch. Call it when the object is complete.</summary>
    public void UpdateJoint()
    {
        if (joint is null || anchor is null)
        {
            Log.Warning("Joint or Anchor is not assigned!");
            return;
        }
        joint.Anchor = Transform.ToLocal(anchor.Position);
        joint.ConnectedAnchor = joint.ConnectedBody?.Transform.ToLocal(anchor.Position) ?? anchor.Position;
    }

    public void Reset()
    {
        rb = Get<Body>();
        col = Get<Collider>();
    }
}
