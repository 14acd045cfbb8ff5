namespace Streethaul.Driving;

/// <summary>A part of the player's truck, cameras or displays that the simulation turns on and off as a whole.</summary>
public abstract class PlayerBehavior : SceneComponent
{
    /// <summary>The state that was last set with <see cref="Toggle"/>.</summary>
    public bool isOn;
    public ePlayerBehaviors playerBehavior;

    public abstract void Toggle(bool on);
}

/// <summary>Makes a plain scene object a behaviour that can be turned on and off.</summary>
public sealed class PlayerBehaviorSceneObject : PlayerBehavior
{
    public override void Toggle(bool on) => Object.SetActive(on);
}
