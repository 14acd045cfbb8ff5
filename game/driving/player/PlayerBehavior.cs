namespace Streethaul.Driving;

/// <summary>A part of the player's truck, cameras or displays that the simulation turns on and off as a whole.</summary>
public abstract class PlayerBehavior : SceneComponent
{
    /// <summary>The state that was last set with <see cref="Toggle"/>. A <see cref="PlayerBehaviorSceneObject"/> doesn't use it.</summary>
    public bool isOn;
    public ePlayerBehaviors playerBehavior;

    public abstract void Toggle(bool on);
}

/// <summary>A behaviour that prepares itself once, when it is first turned on.</summary>
public abstract class PreparedPlayerBehavior : PlayerBehavior
{
    public bool initialized;

    /// <summary>Whether the behaviour also prepares itself if its first call turns it off.</summary>
    protected virtual bool PreparesWhenOff => false;

    public override void Toggle(bool on)
    {
        Enabled = isOn = on;
        if (initialized || (!on && !PreparesWhenOff))
            return;
        initialized = true;
        Prepare();
    }

    protected abstract void Prepare();
}

/// <summary>Makes a plain scene object a behaviour that can be turned on and off.</summary>
public sealed class PlayerBehaviorSceneObject : PlayerBehavior
{
    public override void Toggle(bool on) => Object.SetActive(on);
}
