namespace Streethaul.Driving;

/// <summary>A part of the player's truck, cameras or displays that the simulation switches as a whole.</summary>
public abstract class PlayerBehavior : SceneComponent
{
    /// <summary>The last switch state.</summary>
    public bool isOn;
    public ePlayerBehaviors playerBehavior;

    public abstract void Toggle(bool on);
}

/// <summary>Stands for a behaviour that is a plain scene object.</summary>
public sealed class PlayerBehaviorSceneObject : PlayerBehavior
{
    public override void Toggle(bool on) => Object.SetActive(on);
}
