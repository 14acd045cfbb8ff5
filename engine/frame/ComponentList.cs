namespace Streethaul.Engine;

/// <summary>All components that are switched on, grouped by their Order, each group in the order of switching on.</summary>
sealed class ComponentList
{
    readonly SortedList<int, List<SceneComponent>> byOrder = [];
    readonly List<SceneComponent> waitingForFirstFrame = [];
    readonly List<SceneComponent> starting = [];

    public void Add(SceneComponent component)
    {
        if (!component.IsListed)
        {
            if (!byOrder.TryGetValue(component.Order, out var list))
                byOrder[component.Order] = list = [];
            component.IsListed = true;
            list.Add(component);
        }
        // PERF: looking for the component in the list instead took five seconds of a scene with ninety thousand objects.
        if (component.HasStarted || component.IsWaitingForFirstFrame)
            return;
        component.IsWaitingForFirstFrame = true;
        waitingForFirstFrame.Add(component);
    }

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

    public void CallAll(Host host, Action<SceneComponent> call)
    {
        for (var group = 0; group < byOrder.Count; group++)
        {
            var order = byOrder.Keys[group];
            var list = byOrder.Values[group];
            for (int i = 0, n = list.Count; i < n; i++)
            {
                if (list[i] is not { IsOn: true, HasStarted: true } component)
                    continue;
                host.Guard(component, call);
                host.Watch?.Done(component.GetType());
            }
            // A component that came meanwhile may have opened a group before this one, which would then come again.
            group = byOrder.IndexOfKey(order);
        }
    }

    public void DropSwitchedOff()
    {
        for (var group = 0; group < byOrder.Count; group++)
            byOrder.Values[group].RemoveAll(static c => !c.IsOn && !(c.IsListed = false));
    }
}
