namespace Streethaul.Shell;

/// <summary>Does in the garage what its state asks for.</summary>
public sealed class GarageController : SceneComponent
{
    public PowerWashOperation? powerWash;

    public GarageState GarageState { get; private set; }

    /// <summary>The garage's, while it is loaded.</summary>
    public static GarageController? Instance => Host.Current?.Service<GarageController>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    public void ResetGarageState() => GarageState = GarageState.Any;
}
