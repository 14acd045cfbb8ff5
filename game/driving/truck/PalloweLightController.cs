/*
 * Switches the truck's lamp groups by activating and deactivating their scene objects. The beam
 * methods go through SetBeam, which sets the headlights, spotlights and rear lights and records
 * the state in currentBeam. Turn signals and hazard lights blink in routines that share the left
 * and right lamps, so a toggle stops the running routine and darkens both sides before it starts
 * another. The three active flags say which blinking is wanted, and hazard lights block the turn
 * signals.
 */
using System.Collections;

namespace Streethaul.Driving;

public enum LightBeam
{
    off,
    low,
    high,
}

/// <summary>Turns the truck's lamps on and off. Each lamp is a scene object that is active while the lamp is on.</summary>
public sealed class PalloweLightController : SceneComponent
{
    public LightBeam currentBeam = LightBeam.off;

    public SceneObject[] lowBeamHeadlights = [], highBeamHeadlights = [], lowBeamSpotlights = [], highBeamSpotlights = [], rearLights = [],
        brakeLights = [], handbrakeLight = [], reverseLights = [], leftTurnLights = [], rightTurnLights = [], miscLights = [];

    /// <summary>Seconds.</summary>
    public float lightBlinkDelay = 0.5f;
    public bool leftTurnActive, rightTurnActive, hazardLightsActive;

    protected override void FirstFrame() => AllLightsOff();

    public void SetLight(SceneObject[] lights, bool isActive)
    {
        foreach (var light in lights)
            light.SetActive(isActive);
    }

    // ---- beams ----

    public void AllBeamsOff() => SetBeam(LightBeam.off);
    public void LowBeamOn() => SetBeam(LightBeam.low);
    public void HighBeamOn() => SetBeam(LightBeam.high);

    /// <summary>
    /// Low beam comes on only from off. With high beam on, a press turns the beams off, and the
    /// next press gives low.
    /// </summary>
    public void OnLowBeamLight() => SetBeam(currentBeam == LightBeam.off ? LightBeam.low : LightBeam.off);
    public void OnHighBeamLight() => SetBeam(currentBeam == LightBeam.high ? LightBeam.off : LightBeam.high);

    void SetBeam(LightBeam beam)
    {
        // Low beam headlights and rear lights also stay on with high beam, while each kind of
        // spotlight belongs to one beam.
        SetLight(lowBeamHeadlights, beam != LightBeam.off);
        SetLight(lowBeamSpotlights, beam == LightBeam.low);
        SetLight(rearLights, beam != LightBeam.off);
        SetLight(highBeamHeadlights, beam == LightBeam.high);
        SetLight(highBeamSpotlights, beam == LightBeam.high);
        currentBeam = beam;
    }

    // ---- turn signals ----

    public void OnLeftTurnSignal() => ToggleTurnSignal(ref leftTurnActive, ref rightTurnActive, leftTurnLights);
    public void OnRightTurnSignal() => ToggleTurnSignal(ref rightTurnActive, ref leftTurnActive, rightTurnLights);

    void ToggleTurnSignal(ref bool own, ref bool other, SceneObject[] lights)
    {
        // The hazard routine uses the same lamps, so a press is ignored and leaves both flags as
        // they are.
        if (hazardLightsActive)
            return;
        StopAllRoutines();
        // The routine may have been stopped in its lit phase, which would leave the lamps on.
        TurnLightsOff();
        // With right active, a left press gives right false and left true. A second left press
        // makes both false and starts no routine.
        other = false;
        own = !own;
        if (own)
            StartRoutine(Blink(lights));
    }

    IEnumerator Blink(SceneObject[] lights)
    {
        // Ends only when the routine is stopped from outside. With the default delay, one cycle
        // takes 0.5 + 0.5 = 1 second.
        while (true)
        {
            SetLight(lights, true);
            yield return new WaitSeconds(lightBlinkDelay);
            SetLight(lights, false);
            yield return new WaitSeconds(lightBlinkDelay);
        }
    }

    public void OnHazardLights()
    {
        StopAllRoutines();
        TurnLightsOff();
        // Clears both sides, so no turn signal resumes when the hazard lights go off.
        leftTurnActive = rightTurnActive = false;
        hazardLightsActive = !hazardLightsActive;
        if (hazardLightsActive)
            StartRoutine(BlinkHazards());
    }

    IEnumerator BlinkHazards()
    {
        while (hazardLightsActive)
        {
            SetHazardLightsOn();
            yield return new WaitSeconds(lightBlinkDelay);
            TurnLightsOff();
            yield return new WaitSeconds(lightBlinkDelay);
        }
    }

    public void TurnLightsOn()
    {
        SetLight(leftTurnLights, true);
        SetLight(rightTurnLights, true);
    }

    public void SetHazardLightsOn() => TurnLightsOn();

    public void TurnLightsOff()
    {
        SetLight(leftTurnLights, false);
        SetLight(rightTurnLights, false);
    }

    // ---- single groups ----

    /// <summary>Turns off all lamps except <see cref="miscLights"/>.</summary>
    public void AllLightsOff()
    {
        AllBeamsOff();
        ReverseLightsOff();
        TurnLightsOff();
        BrakeLightsOff();
        HandbrakeLightOff();
    }

    public void MiscLightsOn() => SetLight(miscLights, true);
    public void MiscLightsOff() => SetLight(miscLights, false);
    public void BrakeLightsOn() => SetLight(brakeLights, true);
    public void BrakeLightsOff() => SetLight(brakeLights, false);
    public void HandbrakeLightOn() => SetLight(handbrakeLight, true);
    public void HandbrakeLightOff() => SetLight(handbrakeLight, false);
    public void ReverseLightsOn() => SetLight(reverseLights, true);
    public void ReverseLightsOff() => SetLight(reverseLights, false);
}
