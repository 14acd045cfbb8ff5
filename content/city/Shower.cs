using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>Delays the rain until the clouds have come, lets it grow slowly, and plays its sound as loud as the rain is strong.</summary>
sealed class Shower : SceneComponent
{
    /// <summary>Seconds until the sky is full of clouds.</summary>
    public const float CloudTime = 45;

    /// <summary>Seconds from the first cloud to the first drop.</summary>
    public const float TimeToFirstDrop = 15;

    /// <summary>Seconds from the first drop to full rain.</summary>
    public const float GrowTime = 25;

    const float Loudness = 0.45f;

    public RainController Rain = null!;
    public AudioSource Patter = null!;

    int firstDrop = -1;
    float strength;

    public void Begin(float strength)
    {
        this.strength = strength;
        Host.Tweens.Cancel(firstDrop);
        firstDrop = Host.Tweens.Call(this, TimeToFirstDrop, () => SetStrength(strength)).Id;
    }

    /// <summary>Brings the full rain of a shower at once. Call it after <see cref="Begin"/>.</summary>
    public void SkipToFullRain()
    {
        Host.Tweens.Cancel(firstDrop);
        Rain.gradual = false;
        SetStrength(strength);
        Rain.gradual = true;
    }

    public void End()
    {
        Host.Tweens.Cancel(firstDrop);
        SetStrength(0);
    }

    void SetStrength(float strength)
    {
        Rain.SetRainParticle(strength);
        Rain.SetRainMaterialStrengthValue(strength);
    }

    protected override void EachFrame()
    {
        Patter.Volume = Loudness * Rain.currentRainStrength;
        if (Rain.currentRainStrength <= 0)
            Patter.Stop();
        else if (!Patter.IsPlaying)
            Patter.Play();
    }
}
