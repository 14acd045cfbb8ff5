using System.Collections;

namespace Streethaul.Visual;

/// <summary>
/// Shows rain in the air, and drops on the screen that run faster the faster the truck drives. Gradual changes start from the state that
/// the last one has reached.
/// </summary>
public sealed class RainController : SceneComponent
{
    public bool gradual;

    public float gradualStrengthTime, gradualSpeedTime; // seconds that a gradual change takes

    // ---- the drops on the screen ----

    public float minSpeedValue; // while the truck is slower than minRainSpeed
    public float maxSpeedValue = 0.65f; // while it is faster than maxRainSpeed
    public float minRainSpeed = 30, maxRainSpeed = 120; // km/h

    public Particles rainParticle = null!;
    public Material rainMaterial = null!;

    // ---- the material's properties for the drops ----

    public string strengthPropertyName = "_Strength", speedPropertyName = "_Speed";

    Routine? gradualSetStrengthRoutine, gradualSetParticleRoutine;
    float startSpeed, targetSpeed, speedSeconds, fullRate;
    Color fullColor;

    /// <summary>How hard it is raining now, from 0 to 1.</summary>
    public float currentRainStrength { get; private set; }

    protected override void Wake()
    {
        fullColor = rainParticle.StartColor;
        fullRate = rainParticle.Rate;
    }

    protected override void FirstFrame() => rainMaterial.SetFloat(strengthPropertyName, currentRainStrength);

    protected override void TurnedOff()
    {
        StopRoutine(gradualSetStrengthRoutine);
        rainMaterial.SetFloat(strengthPropertyName, 0);
        rainMaterial.SetFloat(speedPropertyName, 0);
        startSpeed = targetSpeed = 0;
    }

    public void SetSpeedValue(float truckSpeed, float period)
    {
        var target = Math.Clamp(Helpers.Remap(truckSpeed, minRainSpeed, maxRainSpeed, 0, 1), minSpeedValue, maxSpeedValue);
        // The truck reports its speed twice a second, even if it hasn't changed.
        if (target == targetSpeed)
            return;
        startSpeed = rainMaterial.GetFloat(speedPropertyName);
        targetSpeed = target;
        speedSeconds = 0;
    }

    // PERF: starting a routine for each change would create garbage twice a second during the whole drive.
    protected override void EachFrame()
    {
        if (startSpeed == targetSpeed)
            return;
        speedSeconds += Host.Time.Delta;
        if (speedSeconds >= gradualSpeedTime)
            startSpeed = targetSpeed;
        rainMaterial.SetFloat(speedPropertyName,
            startSpeed == targetSpeed ? targetSpeed : float.Lerp(startSpeed, targetSpeed, speedSeconds / gradualSpeedTime));
    }

    IEnumerator SetStrengthValueOverTime(float strength) =>
        Blend(
            rainMaterial.GetFloat(strengthPropertyName),
            strength,
            gradualStrengthTime,
            v => rainMaterial.SetFloat(strengthPropertyName, v));

    public void SetRainMaterialStrengthValue(float strength)
    {
        StopRoutine(gradualSetStrengthRoutine);
        if (gradual)
            gradualSetStrengthRoutine = StartRoutine(SetStrengthValueOverTime(strength));
        else
            rainMaterial.SetFloat(strengthPropertyName, strength);
    }

    public void SetRainParticle(float strength)
    {
        StopRoutine(gradualSetParticleRoutine);
        if (gradual)
            gradualSetParticleRoutine = StartRoutine(SetRainParticleOverTime(strength));
        else
        {
            SetStrength(strength);
            if (strength == 0)
                rainParticle.Stop();
            else
                rainParticle.Play();
        }
    }

    /// <summary>When the rain ends, the last drops go on falling until they have faded.</summary>
    IEnumerator SetRainParticleOverTime(float strength)
    {
        if (strength > 0)
            rainParticle.Play();
        yield return Blend(currentRainStrength, strength, gradualStrengthTime, SetStrength);
        if (strength == 0)
            rainParticle.Stop();
    }

    void SetStrength(float strength)
    {
        currentRainStrength = strength;
        var share = Math.Clamp(strength, 0, 1);
        rainParticle.StartColor = Color.Lerp(Color.Clear, fullColor, share);
        rainParticle.Rate = fullRate * share;
    }

    IEnumerator Blend(float from, float to, float seconds, Action<float> set)
    {
        for (var elapsed = 0f; elapsed <= seconds;)
        {
            elapsed += Host.Time.Delta;
            set(Helpers.Remap(elapsed, 0, seconds, from, to));
            yield return null;
        }
        set(to);
    }
}
