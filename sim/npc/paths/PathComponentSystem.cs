namespace Streethaul.Sim.Npc;

/// <summary>Adds and removes the components that agents need to follow a chosen route.</summary>
/// <typeparam name="TRequests">The requests. Other code finds them as the only component of this type.</typeparam>
public abstract class PathComponentSystem<TRequests> : EntitySystem where TRequests : PathComponentRequests, new()
{
    readonly TRequests requests = new();

    protected override void OnCreate() => Entities.Add(Entities.Create(), requests);

    protected override void OnUpdate()
    {
        if (!requests.IsEmpty)
            requests.Serve(Entities, Serve);
    }

    protected abstract void Serve(Entity agent, PathComponentRequests.EventType type);
}
