namespace Streethaul.Sim.Vehicles;

/// <summary>
/// The car in a scene object that consists of a car and its trailer. On the road they are separate objects, in the pool they are one.
/// </summary>
public sealed class TrailerParent : SceneComponent, IHybridLinkEntity
{
    public TrailerChild? trailer;
    public Body? rb;
    public Collider? col;

    public TrailerChild? Trailer { get => trailer; set => trailer = value; }
    public Body? Rb { get => rb; set => rb = value; }
    public Collider? Col { get => col; set => col = value; }

    void IHybridLinkEntity.Destroy()
    {
        if (!trailer.Exists())
        {
            Object.DestroyNow(); // A car that has lost its trailer can't be used again.
            return;
        }
        trailer.Transform.SetParent(Transform);
        trailer.Object.SetActive(true);
        if (rb is not null)
        {
            rb.Velocity = Vector3.Zero;
            rb.AngularVelocity = Vector3.Zero;
        }
        trailer.RestorePosition();
    }

    public void Reset()
    {
        rb = Get<Body>();
        col = Get<Collider>();
    }
}
