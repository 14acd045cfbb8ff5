namespace Streethaul.Sim;

/// <summary>Holds the one world that belongs to a host. It is made at its first use, so a scene without a simulation runs none.</summary>
public sealed class DefaultWorldHolder : IDisposable
{
    EntityWorld? world;

    public EntityWorld World => world ??= new EntityWorld(typeof(EntityWorld).Assembly, typeof(DefaultWorldHolder).Assembly);
    public bool HasWorld => world is not null;

    public void Dispose()
    {
        world?.Dispose();
        world = null;
    }
}
