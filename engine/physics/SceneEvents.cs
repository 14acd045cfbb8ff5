namespace Streethaul.Engine;

/// <summary>Reports physics events to the components on the collider's object and on the object of its body.</summary>
static class SceneEvents
{
    public static void Tell(Host host, Collider collider, Contact contact) => Tell(host, collider, c => c.CollisionBegan(contact));

    public static void TellEntered(Host host, Collider collider, Collider other) => Tell(host, collider, c => c.TriggerEntered(other));

    static void Tell(Host host, Collider collider, Action<SceneComponent> call)
    {
        if (collider.IsDestroyed)
            return;
        var carrier = collider.Body?.Object;
        Tell(host, collider.Object, call);
        if (carrier is not null && carrier != collider.Object)
            Tell(host, carrier, call);
    }

    static void Tell(Host host, SceneObject o, Action<SceneComponent> call)
    {
        // Counts down and checks the index again, since a handler may add or remove components.
        for (var i = o.Components.Count - 1; i >= 0; i--)
            if (i < o.Components.Count && o.Components[i] is SceneComponent { IsOn: true } component)
                host.Guard(component, call);
    }
}
