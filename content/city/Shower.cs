using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>Rain falls only when the clouds are there, grows slowly, and is heard as hard as it falls.</summary>
sealed class Shower : SceneComponent
{
    /// <summary>Seconds that clouds need to draw up, and from their first shade to the first drop.</summary>
    public const float CloudTime = 45, TimeToFirstDrop = 15;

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

    /// <summary>Makes a shower that has begun fall as hard as it ever will.</summary>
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
