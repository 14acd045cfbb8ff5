namespace Streethaul.Sim;

/// <summary>Counts how often a pool has handed out this object, so that a <see cref="PoolableReference{T}"/> notices its reuse.</summary>
public sealed class PoolableObject : Component
{
    internal int usageCount;
    internal bool isAvailableForPooling;
}
