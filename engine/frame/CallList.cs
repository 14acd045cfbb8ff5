namespace Streethaul.Engine;

/// <summary>Components that answer the same call, grouped by their Order, each group in the order of switching on.</summary>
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
