using System.Collections;

namespace Streethaul.Shell;

/// <summary>
/// Turns the active mission into a drive: services on, preparation, the player's behaviours on, and at last the scene
/// objects that need all of that. Runs once; the scene goes afterwards.
/// </summary>
public abstract class Simulation : SceneComponent
{
    public bool running;

    /// <summary>Takes the three debug lists in place of the others.</summary>
    public bool debug_runSimulation = true;

    public PlayerController _player = null!;
    public PreSimulationBehavior[] _preSimulationBehaviorsStepOne = [],
        _preSimulationBehaviorsStepTwo = [],
        debugPreSimulationBehaviors = [];
    public SimulationBehavior[] _simulationBehaviors = [], debugSimulationBehaviors = [];

    /// <summary>Activated as the last act of the start.</summary>
    public SceneObject[] enabledSceneobjects = [];
    public List<ePlayerBehaviors> playerBehaviors = [], debugPlayerBehaviors = [];

    protected PreSimulationBehavior[] StepOne => debug_runSimulation ? debugPreSimulationBehaviors : _preSimulationBehaviorsStepOne;
    protected PreSimulationBehavior[] StepTwo => debug_runSimulation ? debugPreSimulationBehaviors : _preSimulationBehaviorsStepTwo;
    SimulationBehavior[] Services => debug_runSimulation ? debugSimulationBehaviors : _simulationBehaviors;

    public IEnumerator StartSimulation()
    {
        if (running)
            yield break;
        running = true;
        foreach (var service in Services)
            service.Initialize(true);
        RegisterSimulationListeners();
        yield return Prepare();
        _player.Initialize(debug_runSimulation ? debugPlayerBehaviors : playerBehaviors);
        yield return null;
        foreach (var o in enabledSceneobjects)
            o.SetActive(true);
    }

    protected abstract IEnumerator Prepare();

    protected virtual void RegisterSimulationListeners() { }

    /// <summary>The mission run leaves the scene right after.</summary>
    public virtual void EndSimulation()
    {
        foreach (var service in Services)
            service.Terminate(true);
        foreach (var step in StepOne)
            step.Terminate();
    }

    /// <summary>Starts all steps in this frame and ends when the last one has called back.</summary>
    protected static IEnumerator RunAll(PreSimulationBehavior[] steps)
    {
        var open = steps.Length;
        foreach (var step in steps)
            step.Run(() => open--);
        yield return null;
        while (open > 0)
        {
            yield return null;
            yield return null;
        }
    }
}
