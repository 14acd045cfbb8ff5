using System.Reflection;

namespace Streethaul.Sim.Vehicles;

/// <summary>Disables the sounds of a vehicle, and its components that run in each frame or step, while it is out of view.</summary>
public sealed class ScriptSwitcher : SceneComponent
{
    static readonly string[] callbacks = [nameof(EachFrame), nameof(FixedStep), nameof(LateFrame), "Tick"];

    readonly List<AudioSource> interrupted = [];

    public SceneComponent[] scripts = [];
    public AudioSource[] audioSources = [];

    public void Enable() => SwitchScripts(true);
    public void Disable() => SwitchScripts(false);

    public void SwitchScripts(bool isOn)
    {
        foreach (var script in scripts)
            script.Enabled = isOn;
        if (isOn)
            ResumeSounds();
        else
            StopSounds();
    }

    void StopSounds()
    {
        foreach (var source in audioSources)
        {
            if (source is { IsPlaying: true, Loops: true })
                interrupted.Add(source);
            source.Stop();
        }
    }

    void ResumeSounds()
    {
        foreach (var source in interrupted)
            source.Play();
        interrupted.Clear();
    }

    /// <summary>The next car with this object begins without the sounds of this one.</summary>
    protected override void TurnedOff() => interrupted.Clear();

    public void Clear()
    {
        scripts = [];
        audioSources = [];
    }

    /// <summary>Whether the component has its own method of that name, not only the empty callback that all components inherit.</summary>
    public static bool HasMethod(SceneComponent component, string name) =>
        component.GetType().GetMember(name, MemberTypes.Method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Any(static method => method.DeclaringType != typeof(SceneComponent));

    /// <summary>Finds the components and sounds. Call it when the object is complete.</summary>
    public void Reset()
    {
        scripts = [.. Object.GetInChildren<SceneComponent>(includeInactive: true)
            .Where(c => c != this && callbacks.Any(name => HasMethod(c, name)))];
        audioSources = [.. Object.GetInChildren<AudioSource>(includeInactive: true)];
    }
}
