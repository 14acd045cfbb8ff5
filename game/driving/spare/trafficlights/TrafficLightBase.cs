/*
 * A phase drives the lamps through ChangeLightState, which remembers that phase as parent and
 * hands the lamp values to the subclass; the state is read back from the parent.
 */
namespace Dravelin;

/// <summary>A traffic light with a red, a yellow and a green lamp, controlled by a phase.</summary>
public abstract class TrafficLightBase : SceneComponent
{
    public enum State
    {
        Blank,
        Stop,
        PrepareToGo,
        Go,
        PrepareToStop,
        YellowBlink,
    }

    public TrafficLightPhase? mParentPhase;

    protected override void FirstFrame()
    {
        // A phase may have set the lamps before this first frame, and switching them off would
        // undo that.
        if (mParentPhase is null)
            OnLightStateChanged(false, false, false);
    }

    public void ChangeLightState(bool redLight, bool yellowLight, bool greenLight, TrafficLightPhase parentPhase)
    {
        mParentPhase = parentPhase;
        OnLightStateChanged(redLight, yellowLight, greenLight);
    }

    public State GetState() => mParentPhase?.GetState() ?? State.Blank;

    public abstract void OnLightStateChanged(bool redLight, bool yellowLight, bool greenLight);
}
