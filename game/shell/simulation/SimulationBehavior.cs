namespace Streethaul.Shell;

/// <summary>A service of the drive. The simulation switches it on at its start and off at its end.</summary>
public abstract class SimulationBehavior : SceneComponent
{
    public bool isOn;

    public virtual void Initialize(bool enabled) { }

    public virtual void Terminate(bool enabled) { }
}

/// <summary>A preparation step before the drive. It calls back when it has ended, which may be many frames later.</summary>
public abstract class PreSimulationBehavior : SceneComponent
{
    public virtual void Run(Action onComplete) => onComplete();

    public virtual void Terminate() { }
}
