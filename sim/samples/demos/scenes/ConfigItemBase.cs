namespace Streethaul.Sim.Samples.Demos;

/// <summary>A value in a list of settings. It is only visible while its conditions are true.</summary>
public abstract class ConfigItemBase : SceneComponent
{
    IReadOnlyList<Func<bool>>? showCallbacks;
    bool orCondition;

    public bool IsActive => Object.IsActive;

    /// <summary>Whether all conditions are true. With <see cref="orCondition"/>, one is enough.</summary>
    public bool CanShow
    {
        get
        {
            if (showCallbacks is null)
                return true;
            var result = true;
            foreach (var callback in showCallbacks)
            {
                try
                {
                    result = callback();
                    if (result == orCondition)
                        return result;
                }
                catch (Exception)
                {
                    // A condition that throws an exception is ignored.
                }
            }
            return result;
        }
    }

    /// <param name="canShow">With false, the item is hidden at once.</param>
    public void Initialize(IReadOnlyList<Func<bool>>? showCallbacks, bool orCondition, bool canShow)
    {
        this.showCallbacks = showCallbacks;
        this.orCondition = orCondition;
        if (!canShow)
            SwitchActive(false);
    }

    public void SwitchActive(bool isActive) => Object.SetActive(isActive);

    public void CheckShowState()
    {
        var canShow = CanShow;
        if (IsActive != canShow)
            SwitchActive(canShow);
    }
}
