using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>A pool of scene objects that carry the physics bodies of entities, sorted by their form.</summary>
sealed class BodyPool(Host host)
{
    readonly Dictionary<BodyForm, Stack<SceneObject>> free = [];

    public SceneObject Get(BodyForm form)
    {
        if (free.TryGetValue(form, out var waiting))
            while (waiting.TryPop(out var known))
                if (!known.IsDestroyed)
                {
                    Switch(known, isOn: true);
                    return known;
                }
        return form.Build(host.ActiveScene ?? host.Scenes[^1]);
    }

    public void Return(BodyForm form, SceneObject body)
    {
        if (body.IsDestroyed)
            return;
        Switch(body, isOn: false);
        if (!free.TryGetValue(form, out var waiting))
            free.Add(form, waiting = []);
        waiting.Push(body);
    }

    /// <summary>
    /// Switches a body on or off. A moving one is only taken out of the solver or put back, which is cheaper than deactivating and
    /// activating its object.
    /// </summary>
    static void Switch(SceneObject o, bool isOn)
    {
        if (o.Get<Body>() is { } body)
            body.IsSimulated = isOn;
        else
            o.SetActive(isOn);
    }

    public void Clear()
    {
        foreach (var waiting in free.Values)
            foreach (var body in waiting)
                if (!body.IsDestroyed)
                    body.Destroy();
        free.Clear();
    }
}
