using System.Collections;

namespace Streethaul.Shell;

/// <summary>
/// Turns the active job into a drive: starts the services, runs the preparation steps, and switches on the player's
/// behaviours and finally the scene objects that need all of that. It runs once, as its scene is removed after the drive.
/// </summary>
public abstract class Simulation : SceneComponent
{
    public bool running;

    /// <summary>Whether the three debug lists are used instead of the others.</summary>
    public bool debug_runSimulation = true;

    public PlayerController _player = null!;
    public PreSimulationBehavior[] _preSimulationBehaviorsStepOne = [],
        _preSimulationBehaviorsStepTwo = [],
        debugPreSimulationBehaviors = [];
    public SimulationBehavior[] _simulationBehaviors = [], debugSimulationBehaviors = [];

    /// <summary>Objects that are switched on at the end of the start.</summary>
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

    /// <summary>Stops the services and the preparation steps. The scene is removed right afterwards.</summary>
    public virtual void EndSimulation()
    {
        foreach (var service in Services)
            service.Terminate(true);
        foreach (var step in StepOne)
            step.Terminate();
    }

    /// <summary>Starts all steps in this frame, and waits until each has called back.</summary>
    protected static IEnumerator RunAll(PreSimulationBehavior[] steps)
    {
        var open = steps.Length;
        foreach (var step in steps)
        {
            var isOpen = true;
            step.Run(() =>
            {
                // A step that calls back twice must not count for another one.
                if (isOpen)
                    open--;
                isOpen = false;
            });
        }
        yield return null;
        while (open > 0)
        {
            yield return null;
            yield return null;
        }
    }
}
