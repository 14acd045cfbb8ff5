using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A mesh collider whose tree of triangles is being built on a worker thread.</summary>
sealed class MeshInWork : IColliderEntry
{
    /// <summary>
    /// After this many steps, the physics world waits for the worker. So the ground never appears later, even on a busy machine. For ground
    /// that exists before the first step, it waits at once.
    /// </summary>
    const int StepsOfGrace = 2;

    readonly Task<CollisionMesh> building;
    readonly int dueStep;

    public MeshInWork(MeshCollider collider, Mesh mesh, Matrix4x4 turnAndScale, int step)
    {
        Collider = collider;
        dueStep = step == 0 ? 0 : step + StepsOfGrace;
        var positions = mesh.Positions;
        var triangles = mesh.Triangles;
        building = Workers.Run(() => CollisionMesh.Build(positions, triangles, turnAndScale));
    }

    public MeshCollider Collider { get; }
    public bool IsDropped { get; private set; }

    public bool IsReady(int step) => building.IsCompleted || step >= dueStep;

    public CollisionMesh Take() => building.GetAwaiter().GetResult();

    public void Remove() => IsDropped = true;

    /// <summary>Does nothing: when the mesh is finished, it gets its position from the transform.</summary>
    public void Shift(Vector3 by) { }
}
