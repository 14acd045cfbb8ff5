using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles;

/// <summary>
/// Switches a car's lamps to the state that its entity gives, and makes the indicators blink. It runs in each
/// frame only while an indicator is on or a lamp is about to change.
/// </summary>
public sealed class CarLightEntityAdapter : CarLightBase
{
    /// <summary>Seconds for which an indicator is on, and then off.</summary>
    public float blinkerFrequency = 0.4f;

    /// <summary>
    /// Seconds for which the brake lamps stay lit when the driver no longer brakes. So they don't flicker when he slows down gently, and
    /// brakes only now and then.
    /// </summary>
    public float brakingDelay;

    public List<SceneObject> leftBlinkers = [], rightBlinkers = [], brakingLights = [], reverseLights = [];

    double switchBlinkerTime, switchBrakingTime;
    bool blinkerEnabled, driverBrakes, braking, reverse, engine = true;
    BlinkerState blinkerState;

    protected override void Wake()
    {
        SwitchBraking(false);
        SwitchReverse(false);
        SwitchLeftBlinker(false);
        SwitchRightBlinker(false);
        Enabled = false;
    }

    public override void UpdateState(VehicleLightComponent light)
    {
        if (!light.EngineOn)
        {
            if (engine)
                SwitchOff();
            return;
        }
        engine = true;
        SetBlinkerState(light.BlinkerState);
        if (light.Reverse != reverse)
            SwitchReverse(reverse = light.Reverse);
        if (light.Braking == driverBrakes)
            return;
        driverBrakes = light.Braking;
        switchBrakingTime = Host.Time.Now + (driverBrakes ? 0 : brakingDelay);
        TickBraking();
    }

    void SwitchOff()
    {
        engine = false;
        SwitchBraking(driverBrakes = braking = false);
        SwitchReverse(reverse = false);
        SetBlinkerState(BlinkerState.None);
    }

    // ---- indicators ----

    public void SetBlinkerState(BlinkerState newState)
    {
        if (newState == blinkerState)
            return;
        SwitchBlinker(false);
        blinkerState = newState;
        blinkerEnabled = false;
        UpdateBlinkerTime();
        UpdateEnabled();
    }

    protected override void EachFrame() => Tick();

    public void Tick()
    {
        TickBlinker();
        TickBraking();
    }

    void TickBlinker()
    {
        if (blinkerState == BlinkerState.None || Host.Time.Now < switchBlinkerTime)
            return;
        blinkerEnabled = !blinkerEnabled;
        SwitchBlinker(blinkerEnabled);
        UpdateBlinkerTime();
    }

    public void UpdateBlinkerTime() => switchBlinkerTime = Host.Time.Now + blinkerFrequency;

    void SwitchBlinker(bool isOn)
    {
        if (blinkerState == BlinkerState.Left)
            SwitchLeftBlinker(isOn);
        else if (blinkerState == BlinkerState.Right)
            SwitchRightBlinker(isOn);
    }

    // ---- brake lamps ----

    void TickBraking()
    {
        if (driverBrakes != braking && Host.Time.Now >= switchBrakingTime)
            SwitchBraking(braking = driverBrakes);
        UpdateEnabled();
    }

    void UpdateEnabled() => Enabled = blinkerState != BlinkerState.None || driverBrakes != braking;

    // ---- lamps ----

    public void SwitchLeftBlinker(bool isOn) => Switch(leftBlinkers, isOn);
    public void SwitchRightBlinker(bool isOn) => Switch(rightBlinkers, isOn);
    public void SwitchBraking(bool isOn) => Switch(brakingLights, isOn);
    public void SwitchReverse(bool isOn) => Switch(reverseLights, isOn);

    static void Switch(List<SceneObject> lamps, bool isOn)
    {
        foreach (var lamp in lamps)
            lamp.SetActive(isOn);
    }
}
