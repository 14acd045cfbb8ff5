namespace Streethaul.Shell;

/// <summary>Base of the trigger volumes below the road that catch a truck which has fallen out of the world.</summary>
public abstract class TruckKillzone : SceneComponent
{
    protected abstract override void TriggerEntered(Collider other);
}
