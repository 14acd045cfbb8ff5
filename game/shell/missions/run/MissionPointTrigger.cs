namespace Streethaul.Shell;

/// <summary>Marks the truck, so that the pickup and delivery points react to it only.</summary>
public sealed class MissionPOIController : PlayerBehavior
{
    public bool triggeredWin, triggeredLose, initialized;

    public MissionPOIController() => playerBehavior = ePlayerBehaviors.MissionPOITriggers;

    /// <summary>The first call also turns the whole truck on or off. Later ones only decide whether the points react to it.</summary>
    public override void Toggle(bool on)
    {
        Enabled = isOn = on;
        if (!initialized)
            Object.SetActive(on);
        initialized = true;
    }

    public void TriggerWin() => triggeredWin |= !triggeredLose;
    public void TriggerLose() => triggeredLose |= !triggeredWin;
}

/// <summary>The trigger of the pickup or the delivery point. It calls back once, when the truck enters it.</summary>
public sealed class MissionPointTrigger : SceneComponent
{
    public Action? onTriggerCallback;

    /// <summary>Raised after the callback, for further reactions that the scene adds.</summary>
    public event Action? onReached;

    protected override void TriggerEntered(Collider other)
    {
        if (!Enabled || other.Object.GetInParents<MissionPOIController>() is not { Enabled: true })
            return;
        var callback = onTriggerCallback;
        onTriggerCallback = null;
        Enabled = false;
        if (callback is null)
            return;
        callback();
        onReached?.Invoke();
    }
}
