using System.Runtime.CompilerServices;
using Jitter2.Collision;

namespace Streethaul.Engine;

/// <summary>
/// Decides which colliders can touch, by their layers, by joints between their bodies, and by <see cref="Collider.Ignore"/>. It also starts
/// collisions between shapes and meshes.
/// </summary>
sealed class CollisionRules : IBroadPhaseFilter
{
    readonly int[] collidesWith = new int[32];

    public CollisionRules()
    {
        for (var layer = 0; layer < collidesWith.Length; layer++)
            collidesWith[layer] = (1 << layer & Layers.Markers) == 0 ? ~Layers.Markers : 0;
        // The limbs of one ragdoll overlap at the joints and would push each other apart.
        SetCollision(Layers.Ragdolls, Layers.Ragdolls, false);
        // Pedestrians step over those who lie on the ground.
        SetCollision(Layers.People, Layers.Ragdolls, false);
        for (var layer = 0; layer < collidesWith.Length; layer++)
            SetCollision(Layers.Crowd, layer, false);
    }

    public void SetCollision(int a, int b, bool collide)
    {
        collidesWith[a] = collide ? collidesWith[a] | 1 << b : collidesWith[a] & ~(1 << b);
        collidesWith[b] = collide ? collidesWith[b] | 1 << a : collidesWith[b] & ~(1 << a);
    }

    public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b)
    {
        if (a is StaticMesh mesh)
        {
            if (b is ColliderShape other && CanCollide(other.LayerBit, mesh.LayerBit) && !Ignore(other.Collider, mesh.Collider))
                mesh.Collide(other);
            return false;
        }
        if (b is StaticMesh)
            return Filter(b, a);
        var x = Unsafe.As<ColliderShape>(a);
        var y = Unsafe.As<ColliderShape>(b);
        return CanCollide(x.LayerBit, y.LayerBit)
            && !(x.RigidBody.Tag is Body body && body.PassesThrough(y.RigidBody.Tag))
            && !Ignore(x.Collider, y.Collider);
    }

    static bool Ignore(Collider a, Collider b) => a.Ignored is { } ignored && ignored.Contains(b);

    bool CanCollide(int bitA, int bitB) => (collidesWith[System.Numerics.BitOperations.TrailingZeroCount(bitA)] & bitB) != 0;
}
