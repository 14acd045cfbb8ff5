/*
 * Puts the entity with the smaller index in A, so indices (7, 3) and (3, 7) both give A = 3, B = 7
 * and compare equal.
 */
namespace Streethaul.Sim;

/// <summary>Two entities; their order doesn't matter.</summary>
public readonly record struct EntityPair
{
    public readonly Entity A, B;

    public EntityPair(Entity a, Entity b)
    {
        var isInOrder = a.Index < b.Index;
        A = isInOrder ? a : b;
        B = isInOrder ? b : a;
    }

    public bool Contains(Entity entity) => A == entity || B == entity;

    public override int GetHashCode() => unchecked(A.Index * 397 ^ B.Index);
}
