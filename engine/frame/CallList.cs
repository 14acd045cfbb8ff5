namespace Streethaul.Engine;

/// <summary>
/// The components that implement one frame call, such as EachFrame. They are sorted by their Order, and then by when they were enabled.
/// </summary>
sealed class CallList
{
    readonly SortedList<int, List<SceneComponent>> byOrder = [];

    public void Add(SceneComponent component)
    {
        if (!byOrder.TryGetValue(component.Order, out var list))
            byOrder[component.Order] = list = [];
        list.Add(component);
    }

    public void Call(Host host, Action<SceneComponent> call)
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
            // A component that was added meanwhile may have created a group before this one. Without this line, the current group would
            // then run twice.
            group = byOrder.IndexOfKey(order);
        }
    }

    public void DropSwitchedOff()
    {
        for (var group = 0; group < byOrder.Count; group++)
        {
            var list = byOrder.Values[group];
            foreach (var component in list)
                component.IsListed = component.IsOn;
            list.RemoveAll(static c => !c.IsOn);
        }
    }
}
