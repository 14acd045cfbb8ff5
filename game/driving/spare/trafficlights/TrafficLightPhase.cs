using static Dravelin.TrafficLightBase;

namespace Dravelin;

/// <summary>A group of traffic lights that change their colours together, with the duration of each of their states.</summary>
public sealed class TrafficLightPhase
{
    public string Name = "";

    /// <summary>Seconds of red and yellow together.</summary>
    public float PhaseStartTime = 2;

    /// <summary>Seconds of green.</summary>
    public float PhaseActiveTime = 10;

    /// <summary>Seconds of yellow.</summary>
    public float PhaseEndTime = 2;
    public TrafficLightBase[] TrafficLights = [];
    State mState = State.Blank;

    public void Initialize(string name, float startTime, float activeTime, float endTime)
    {
        Name = name;
        PhaseStartTime = startTime;
        PhaseActiveTime = activeTime;
        PhaseEndTime = endTime;
        mState = State.Blank;
    }

    public State GetState() => mState;

    public float GetCurrentStateDuration() => mState switch
    {
        State.PrepareToGo => PhaseStartTime,
        State.Go => PhaseActiveTime,
        State.PrepareToStop => PhaseEndTime,
        _ => 0,
    };

    public void SetState(State state)
    {
        mState = state;
        SetLamps(
            red: state is State.Stop or State.PrepareToGo,
            yellow: state is State.PrepareToGo or State.PrepareToStop,
            green: state == State.Go);
    }

    public void YellowBlink(bool lightState) => SetLamps(false, lightState, false);

    void SetLamps(bool red, bool yellow, bool green)
    {
        foreach (var light in TrafficLights)
            light.ChangeLightState(red, yellow, green, this);
    }
}
