namespace Streethaul.Shell;

/// <summary>A service of the drive that a simulation flow switches on at its start and off at its end.</summary>
public abstract class SimulationBehavior : SceneComponent
{
    public bool isOn;

    public virtual void Initialize(bool enabled) { }

    public virtual void Terminate(bool enabled) { }
}

/// <summary>One piece of preparation before the drive. It tells its end by calling back, perhaps many frames later.</summary>
public abstract class PreSimulationBehavior : SceneComponent
{
    public virtual void Run(Action onComplete) => onComplete();

    public virtual void Terminate() { }
}
