namespace Streethaul.Sim.Roads;

/// <summary>One head of a light post: a set of lamps that faces one direction.</summary>
public abstract class TrafficLightFrameBase : SceneComponent, ITrafficLightListener
{
    public enum LightColor
    {
        Red = 0,
        Yellow = 1,
        Green = 2,
    }

    const float IndexHeight = 2; // metres above the frame

    public TrafficLightObject? trafficLightObject;

    /// <summary>The light group that the frame shows at first.</summary>
    public int initialLightIndex;

    /// <summary>
    /// Where the number of the frame's light group is displayed, relative to the frame. For frames that face the crossing road, it lies
    /// sideways.
    /// </summary>
    public Vector3 indexDirection = Vector3.UnitZ;

    public TrafficLightObject? TrafficLightObject { get => trafficLightObject; set => trafficLightObject = value; }
    public int InitialLightIndex { get => initialLightIndex; set => initialLightIndex = value; }
    public Vector3 IndexDirection { get => indexDirection; set => indexDirection = value; }
    public LightState CurrentLightState { get; private set; } = LightState.Uninitialized;

    public abstract bool HasYellowLight { get; }

    public abstract void SwitchLight(LightColor lightColor, bool isOn);

    public virtual void UpdateState(LightState lightState)
    {
        // Lamps are switched off first, so that a lamp that is on in both states stays on.
        Switch(TrafficLampUtils.LampsAfter(CurrentLightState, HasYellowLight), isOn: false);
        Switch(TrafficLampUtils.LampsOf(lightState, HasYellowLight), isOn: true);
        CurrentLightState = lightState;
    }

    public void AssignCrossRoad(TrafficLightCrossroad? crossroad, bool reparent = false) =>
        trafficLightObject?.AssignCrossRoad(crossroad, reparent);

    public Vector3 GetIndexPosition() =>
        Transform.Position + Vector3.Transform(indexDirection.Normalized(), Transform.Rotation) + new Vector3(0, IndexHeight, 0);

    void Switch(TrafficLamps lamps, bool isOn)
    {
        if ((lamps & TrafficLamps.Red) != 0)
            SwitchLight(LightColor.Red, isOn);
        if ((lamps & TrafficLamps.Yellow) != 0)
            SwitchLight(LightColor.Yellow, isOn);
        if ((lamps & TrafficLamps.Green) != 0)
            SwitchLight(LightColor.Green, isOn);
    }
}
