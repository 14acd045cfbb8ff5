namespace Streethaul.Sim;

/// <summary>Passes services and settings to the scene components that need them, before these wake.</summary>
public abstract class ManualReferenceInstaller : SceneComponent
{
    public abstract void Resolve();
}

/// <summary>Runs the installers after the services have woken, and before all other components wake.</summary>
public sealed class ManualSceneContext : SceneComponent
{
    public bool autoRun = true;

    /// <summary>The installers run in this order.</summary>
    public List<ManualReferenceInstaller> Installers { get; } = [];

    public override int Order => -9999;

    public void StartResolve()
    {
        foreach (var installer in Installers)
            installer.Resolve();
    }

    protected override void Wake()
    {
        if (autoRun)
            StartResolve();
    }
}
