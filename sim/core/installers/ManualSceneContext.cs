namespace Streethaul.Sim;

/// <summary>Hands the scene's services and settings to whoever needs them, before these wake.</summary>
public abstract class ManualReferenceInstaller : SceneComponent
{
    public abstract void Resolve();
}

/// <summary>Runs the installers after the services have woken, and before everything else wakes.</summary>
public sealed class ManualSceneContext : SceneComponent
{
    public bool autoRun = true;

    /// <summary>In the order in which they run.</summary>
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
