namespace Streethaul.Sim.Samples.Demos;

/// <summary>One value in a list of settings. It shows only while its conditions hold.</summary>
public abstract class ConfigItemBase : SceneComponent
{
    IReadOnlyList<Func<bool>>? showCallbacks;
    bool orCondition;

    public bool IsActive => Object.IsActive;

    /// <summary>All conditions must hold, or with <see cref="orCondition"/> one of them.</summary>
    public bool CanShow
    {
        get
        {
            if (showCallbacks is null)
                return true;
            bool result = true;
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
                    // It counts as if it had not been asked.
                }
            }
            return result;
        }
    }

    /// <param name="canShow">False hides it at once.</param>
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
        bool canShow = CanShow;
        if (IsActive != canShow)
            SwitchActive(canShow);
    }
}
