using System.Collections;

namespace Streethaul.Engine;

/// <summary>
/// Base of every component with callbacks. They are called in this order: Wake, TurnedOn, FirstFrame, and then in every frame FixedStep
/// (not at all, once or several times), EachFrame, routines, LateFrame. <see cref="Host.Step"/> shows the whole frame.
/// </summary>
public abstract class SceneComponent : Component
{
    /// <summary>The running routines. It is null for most components, which never start one.</summary>
    List<Routine>? routines;
    bool enabled = true;
    internal bool HasWoken, HasStarted, IsListed, IsWaitingForFirstFrame;

    /// <summary>The order of components within each call: the lowest value comes first.</summary>
    public virtual int Order => 0;

    internal bool IsOn { get; private set; }
    public bool IsActiveAndEnabled => IsOn;

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (!HasWoken || !Object.IsActiveInHierarchy)
                return;
            if (value)
                SwitchOn();
            else
                SwitchOff(stopRoutines: false);
        }
    }

    protected internal virtual void Wake() { }
    protected internal virtual void TurnedOn() { }
    protected internal virtual void FirstFrame() { }
    protected internal virtual void FixedStep() { }
    protected internal virtual void EachFrame() { }
    protected internal virtual void LateFrame() { }
    protected internal virtual void TurnedOff() { }
    protected internal virtual void Removed() { }
    protected internal virtual void AppPaused(bool paused) { }
    protected internal virtual void AppQuitting() { }
    protected internal virtual void CollisionBegan(Contact contact) { }
    protected internal virtual void TriggerEntered(Collider other) { }
    protected internal virtual void ParentChanged() { }

    /// <summary>Starts a routine and runs its first step at once. The next steps follow once a frame, after all EachFrame calls.</summary>
    public Routine StartRoutine(IEnumerator steps)
    {
        var routine = new Routine(steps, this);
        routine.Step(Host);
        if (!routine.IsDone)
        {
            (routines ??= []).Add(routine);
            Host.Add(routine);
        }
        return routine;
    }

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines()
    {
        if (routines is null or { Count: 0 })
            return;
        foreach (var routine in routines.ToArray())
            routine.Stop();
        routines.Clear();
    }

    internal void Forget(Routine routine) => routines?.Remove(routine);

    internal void SwitchOn()
    {
        if (IsDestroyed)
            return;
        if (!HasWoken)
        {
            HasWoken = true;
            Host.Guard(this, static c => c.Wake());
        }
        if (IsOn || !enabled || IsDestroyed || !Object.IsActiveInHierarchy)
            return;
        IsOn = true;
        Host.Register(this);
        Host.Guard(this, static c => c.TurnedOn());
    }

    internal void SwitchOff(bool stopRoutines)
    {
        if (stopRoutines)
            StopAllRoutines();
        if (!IsOn)
            return;
        IsOn = false;
        Host.NoteSwitchedOff();
        Host.Guard(this, static c => c.TurnedOff());
    }

    public override void DestroyNow()
    {
        if (IsDestroyed)
            return;
        SwitchOff(stopRoutines: true);
        if (HasWoken)
            Host.Guard(this, static c => c.Removed());
        base.DestroyNow();
    }
}
