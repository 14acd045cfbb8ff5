using System.Collections;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>On a train's scene object. Decides what the train does at a station, and triggers lights that wait for trains.</summary>
public abstract class TrainBehaviourBase : SceneComponent
{
    protected IHybridEntityRef HybridEntityRef { get; private set; } = null!;

    /// <summary>The station at which the train is, or null.</summary>
    public TrainStation? LastStation { get; private set; }

    public void StartStation()
    {
        LastStation!.TrainCompleted += TrainStation_TrainCompleted;
        LastStation.Activate(HybridEntityRef);
    }

    protected abstract void ProcessEnteredStation();
    protected abstract void ProcessStationComplete();

    protected override void Wake() => HybridEntityRef = Get<IHybridEntityRef>()!;

    protected override void TriggerEntered(Collider other)
    {
        if (other.Get<TrainStation>() is { } station)
        {
            LastStation = station;
            ProcessEnteredStation();
        }
        other.Get<TrafficNodeLightTriggerSceneRef>()?.AddEntity(HybridEntityRef);
    }

    protected virtual void TrainStation_TrainCompleted(TrainStation station)
    {
        station.TrainCompleted -= TrainStation_TrainCompleted;
        station.Deactivate();
        ProcessStationComplete();
        LastStation = null;
    }
}

/// <summary>A train that waits for a condition before its stop begins, for example until it stands.</summary>
public abstract class TrainBehaviour : TrainBehaviourBase
{
    /// <summary>Seconds between the end of the wait and the stop.</summary>
    public float delay = 1;

    protected abstract bool ShouldWait();

    protected override void ProcessEnteredStation() => StartRoutine(WaitForStop());

    IEnumerator WaitForStop()
    {
        while (ShouldWait())
            yield return null;
        yield return new WaitSeconds(delay);
        StartStation();
    }
}
