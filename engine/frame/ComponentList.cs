namespace Streethaul.Engine;

/// <summary>
/// The enabled components of a host. Few of them do something in every frame, so each frame call has a list
/// of the components that implement it.
/// </summary>
sealed class ComponentList
{
    readonly CallList fixedStep = new(), eachFrame = new(), lateFrame = new(), ofApp = new();
    readonly List<SceneComponent> waitingForFirstFrame = [];
    readonly List<SceneComponent> starting = [];
    bool hasSwitchedOff;

    public void Add(SceneComponent component)
    {
        if (!component.IsListed)
        {
            component.IsListed = true;
            var answered = FrameCalls.Of(component.GetType());
            if (answered.FixedStep)
                fixedStep.Add(component);
            if (answered.EachFrame)
                eachFrame.Add(component);
            if (answered.LateFrame)
                lateFrame.Add(component);
            if (answered.OfApp)
                ofApp.Add(component);
        }
        // PERF: the component itself knows whether it is in the list. Searching the list took five seconds in a scene with ninety thousand
        // objects.
        if (component.HasStarted || component.IsWaitingForFirstFrame)
            return;
        component.IsWaitingForFirstFrame = true;
        waitingForFirstFrame.Add(component);
    }

    /// <summary>A disabled component stays in the lists until the frame ends, in case it is enabled again.</summary>
    public void NoteSwitchedOff() => hasSwitchedOff = true;

    public void RunFirstFrames(Host host)
    {
        if (waitingForFirstFrame.Count == 0)
            return;
        foreach (var component in waitingForFirstFrame)
            component.IsWaitingForFirstFrame = false;
        starting.AddRange(waitingForFirstFrame.OrderBy(c => c.Order));
        waitingForFirstFrame.Clear();
        foreach (var component in starting)
        {
            if (component.HasStarted || component.IsDestroyed || !component.IsOn)
                continue;
            component.HasStarted = true;
            host.Guard(component, static c => c.FirstFrame());
            host.Watch?.Done(component.GetType());
        }
        starting.Clear();
    }

    public void CallFixedStep(Host host) => fixedStep.Call(host, static c => c.FixedStep());
    public void CallEachFrame(Host host) => eachFrame.Call(host, static c => c.EachFrame());
    public void CallLateFrame(Host host) => lateFrame.Call(host, static c => c.LateFrame());

    /// <summary>Calls AppPaused or AppQuitting.</summary>
    public void CallOfApp(Host host, Action<SceneComponent> call) => ofApp.Call(host, call);

    public void DropSwitchedOff()
    {
        if (!hasSwitchedOff)
            return;
        hasSwitchedOff = false;
        fixedStep.DropSwitchedOff();
        eachFrame.DropSwitchedOff();
        lateFrame.DropSwitchedOff();
        ofApp.DropSwitchedOff();
    }
}
