using System.Runtime.CompilerServices;
using Jitter2.Collision;

namespace Streethaul.Engine;

/// <summary>
/// Decides which colliders can touch, by their layers and by joints between their bodies. It also starts collisions between shapes and
/// meshes.
/// </summary>
sealed class CollisionRules : IBroadPhaseFilter
{
    readonly int[] meets = new int[32];

    public CollisionRules()
    {
        for (int layer = 0; layer < meets.Length; layer++)
            meets[layer] = (1 << layer & Layers.Markers) == 0 ? ~Layers.Markers : 0;
        // The limbs of one ragdoll overlap at the joints and would push each other apart.
        SetMeeting(Layers.Ragdolls, Layers.Ragdolls, false);
        // Pedestrians step over those who lie on the ground.
        SetMeeting(Layers.People, Layers.Ragdolls, false);
        for (int layer = 0; layer < meets.Length; layer++)
            SetMeeting(Layers.Crowd, layer, false);
    }

    public void SetMeeting(int a, int b, bool meet)
    {
        meets[a] = meet ? meets[a] | 1 << b : meets[a] & ~(1 << b);
        meets[b] = meet ? meets[b] | 1 << a : meets[b] & ~(1 << a);
    }

    public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b)
    {
        if (a is StaticMesh mesh)
        {
            if (b is ColliderShape other && Meet(other.LayerBit, mesh.LayerBit) && !Ignore(other.Collider, mesh.Collider))
                mesh.Collide(other);
            return false;
        }
        if (b is StaticMesh)
            return Filter(b, a);
        var x = Unsafe.As<ColliderShape>(a);
        var y = Unsafe.As<ColliderShape>(b);
        return Meet(x.LayerBit, y.LayerBit)
            && !(x.RigidBody.Tag is Body body && body.PassesThrough(y.RigidBody.Tag))
            && !Ignore(x.Collider, y.Collider);
    }

    static bool Ignore(Collider a, Collider b) => a.Ignored is { } ignored && ignored.Contains(b);

    bool Meet(int bitA, int bitB) => (meets[System.Numerics.BitOperations.TrailingZeroCount(bitA)] & bitB) != 0;
}
