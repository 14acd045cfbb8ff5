namespace Streethaul.Shell;

/// <summary>Base class of the trigger volumes below the ground, which detect that a truck has fallen through it.</summary>
public abstract class TruckKillzone : SceneComponent
{
    protected abstract override void TriggerEntered(Collider other);
}
