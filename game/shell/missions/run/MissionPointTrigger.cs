namespace Streethaul.Shell;

/// <summary>Marks the truck as what the job's points react to.</summary>
public sealed class MissionPOIController : PlayerBehavior
{
    public bool triggeredWin, triggeredLose, initialized;

    public MissionPOIController() => playerBehavior = ePlayerBehaviors.MissionPOITriggers;

    public override void Toggle(bool on)
    {
        Enabled = isOn = on;
        initialized = true;
    }

    public void TriggerWin() => triggeredWin |= !triggeredLose;
    public void TriggerLose() => triggeredLose |= !triggeredWin;
}

/// <summary>The pickup or the delivery point: calls back once, when the truck comes in.</summary>
public sealed class MissionPointTrigger : SceneComponent
{
    public Action? onTriggerCallback;

    /// <summary>For what the scene has happen besides.</summary>
    public event Action? onReached;

    protected override void TriggerEntered(Collider other)
    {
        if (!Enabled || other.Object.GetInParents<MissionPOIController>() is null)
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
